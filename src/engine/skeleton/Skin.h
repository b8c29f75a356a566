#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/picture/Texture.h"
#include "foundation/Vector2.h"

namespace kelpo {

// What a slot can show: triangles with a part of a texture on them. A picture is two of them.
struct Attachment {
  struct Point {
    Vector2 At;  // relative to the bone
    float U, V;  // 0 to 1, from the texture's upper left corner
  };

  std::string Name;
  std::shared_ptr<const class Texture> Texture;
  std::vector<Point> Points;
  std::vector<std::uint16_t> Triangles;
};

// Attachments by slot and name: one look of a skeleton.
class Skin {
 public:
  using Attachments = std::map<std::pair<int, std::string>, std::shared_ptr<const Attachment>>;

  explicit Skin(std::string name, bool isWhole = false) : _name(std::move(name)), _isWhole(isWhole) {}

  const std::string& Name() const { return _name; }

  // True: attachments that the skin lacks aren't shown. False: the default skin's are shown instead.
  bool IsWhole() const { return _isWhole; }

  const Attachments& All() const { return _attachments; }
  const std::shared_ptr<const Attachment>& Find(int slot, std::string_view name) const;  // null if none

  void Set(int slot, std::string name, std::shared_ptr<const Attachment> attachment) {
    _attachments[{slot, std::move(name)}] = std::move(attachment);
  }
  void Add(const Skin& other);  // replaces what both have

 private:
  std::string _name;
  bool _isWhole;
  Attachments _attachments;
};

}  // namespace kelpo
