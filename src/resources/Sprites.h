#pragma once

#include <memory>
#include <string>

#include "engine/picture/SpriteAtlas.h"

namespace kelpo {

class ResourceManager;

// Names one sprite: the resource id of an atlas, and the sprite's name in it.
struct SpriteInfo {
  std::string Atlas;
  std::string Sprite;

  friend bool operator==(const SpriteInfo&, const SpriteInfo&) = default;
};

// Throws if there is no such sprite; the error lists those that there are.
std::shared_ptr<Sprite> GetSprite(const std::string& name, const std::shared_ptr<const SpriteAtlas>& atlas);

// The atlas must be loaded already.
std::shared_ptr<Sprite> GetSprite(ResourceManager& resources, const SpriteInfo& info);

// Definitions name an icon "Folder/Name", atlases only "Name": returns what follows the first `prefix`.
std::string FixSpriteName(const std::string& iconPath, char prefix = '/');

}  // namespace kelpo
