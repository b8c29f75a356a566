#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/picture/Sprite.h"

namespace kelpo {

// Named sprites on one texture. As a file it is a JSON document beside the texture's picture:
//
//     {
//       "pixelsPerUnit": 100,
//       "sprites": {
//         "collector": {"area": [2, 2, 120, 64]},
//         "panel": {"area": [124, 2, 48, 48], "pivot": [0, 0], "border": [16, 16, 16, 16]}
//       }
//     }
//
// An area is x, y, width and height in pixels, from the picture's upper left corner. A pivot is in fractions
// of the sprite, from its lower left corner; the default is the middle. A border is left, bottom, right and
// top, in pixels: these parts keep their size when the sprite is stretched.
class SpriteAtlas {
 public:
  using SpritePointer = std::shared_ptr<Sprite>;

  explicit SpriteAtlas(std::vector<SpritePointer> sprites);

  // `name` appears in error messages.
  static std::shared_ptr<SpriteAtlas> Read(const std::string& json, std::shared_ptr<const Texture> texture,
                                           const std::string& name);

  const std::vector<SpritePointer>& Sprites() const { return _sprites; }  // in the order of the file
  SpritePointer Find(const std::string& name) const;                      // null when there is none

 private:
  std::vector<SpritePointer> _sprites;
  std::unordered_map<std::string, SpritePointer> _byName;
};

}  // namespace kelpo
