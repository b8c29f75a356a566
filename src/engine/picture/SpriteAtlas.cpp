#include "engine/picture/SpriteAtlas.h"

#include <fmt/format.h>

#include <array>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "machine/ReadJson.h"

namespace kelpo {

namespace {

using Json = nlohmann::ordered_json;

SpriteAtlas::SpritePointer ReadSprite(const std::string& name, const Json& json, float pixelsPerUnit,
                                      const std::shared_ptr<const Texture>& texture) {
  Sprite sprite{.Name = name, .Texture = texture, .PixelsPerUnit = pixelsPerUnit};
  const auto area = json.at("area").get<std::array<int, 4>>();
  std::tie(sprite.X, sprite.Y, sprite.Width, sprite.Height) = std::tuple_cat(area);
  const bool fits = sprite.X >= 0 && sprite.Y >= 0 && sprite.Width > 0 && sprite.Height > 0 &&
                    sprite.X <= texture->Width() - sprite.Width &&
                    sprite.Y <= texture->Height() - sprite.Height;
  if (!fits) throw std::runtime_error(fmt::format("\"{}\" lies outside of the picture", name));

  const auto pivot = json.value("pivot", std::array{0.5f, 0.5f});
  sprite.Pivot = {pivot[0] * static_cast<float>(sprite.Width), pivot[1] * static_cast<float>(sprite.Height)};
  const auto border = json.value("border", std::array{0, 0, 0, 0});
  std::tie(sprite.Left, sprite.Bottom, sprite.Right, sprite.Top) = std::tuple_cat(border);
  return std::make_shared<Sprite>(std::move(sprite));
}

}  // namespace

SpriteAtlas::SpriteAtlas(std::vector<SpritePointer> sprites) : _sprites(std::move(sprites)) {
  for (const SpritePointer& sprite : _sprites) _byName.emplace(sprite->Name, sprite);
}

std::shared_ptr<SpriteAtlas> SpriteAtlas::Read(const std::string& json,
                                               std::shared_ptr<const Texture> texture,
                                               const std::string& name) {
  try {
    const Json document = ReadJson(json);
    const float pixelsPerUnit = document.value("pixelsPerUnit", 100.0f);
    if (!(pixelsPerUnit > 0)) throw std::runtime_error("pixelsPerUnit must be above 0");
    std::vector<SpritePointer> sprites;
    for (const auto& [spriteName, sprite] : document.at("sprites").items()) {
      sprites.push_back(ReadSprite(spriteName, sprite, pixelsPerUnit, texture));
    }
    return std::make_shared<SpriteAtlas>(std::move(sprites));
  } catch (const std::exception& error) {
    throw std::runtime_error(fmt::format("The atlas \"{}\" can't be read: {}.", name, error.what()));
  }
}

SpriteAtlas::SpritePointer SpriteAtlas::Find(const std::string& name) const {
  const auto found = _byName.find(name);
  return found == _byName.end() ? nullptr : found->second;
}

}  // namespace kelpo
