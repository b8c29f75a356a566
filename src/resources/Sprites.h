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

// A missing one is an error that lists what is there.
std::shared_ptr<Sprite> GetSprite(const std::string& name, const std::shared_ptr<const SpriteAtlas>& atlas);

// Out of an atlas that somebody holds.
std::shared_ptr<Sprite> GetSprite(ResourceManager& resources, const SpriteInfo& info);

// Icons stand in the definitions as "Folder/Name", in atlases as "Name": what comes after the first `prefix`.
std::string FixSpriteName(const std::string& iconPath, char prefix = '/');

}  // namespace kelpo
