#include "resources/Sprites.h"

#include <fmt/format.h>

#include <stdexcept>

#include "resources/ResourceManager.h"

namespace kelpo {

std::shared_ptr<Sprite> GetSprite(const std::string& name, const std::shared_ptr<const SpriteAtlas>& atlas) {
  if (name.empty()) throw std::invalid_argument("Sprite name is not defined!");
  if (atlas == nullptr) throw std::invalid_argument("Atlas is not defined!");
  if (auto sprite = atlas->Find(name)) return sprite;
  std::string message = "Sprite was not found: " + name + ". List of available sprites is below:";
  for (const auto& sprite : atlas->Sprites()) message += "\n" + sprite->Name;
  throw std::runtime_error(message);
}

std::shared_ptr<Sprite> GetSprite(ResourceManager& resources, const SpriteInfo& info) {
  return GetSprite(info.Sprite, resources.GetFromCacheOrFail<SpriteAtlas>(info.Atlas));
}

std::string FixSpriteName(const std::string& iconPath, char prefix) {
  const std::size_t index = iconPath.find(prefix);
  if (index != iconPath.npos) return iconPath.substr(index + 1);
  throw std::runtime_error(
      fmt::format("\"{}\" is expected in Icon path until defs are fixed. Path: \"{}\"", prefix, iconPath));
}

}  // namespace kelpo
