#include "engine/assets/EngineAssets.h"

#include <fmt/format.h>

#include <filesystem>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/assets/TextAsset.h"
#include "engine/picture/Font.h"
#include "engine/picture/SpriteAtlas.h"
#include "engine/skeleton/SkeletonReader.h"
#include "engine/stage/ObjectTemplate.h"
#include "machine/ReadJson.h"

namespace kelpo {

namespace {

std::string WithoutEndings(const std::string& path) {
  return path.substr(0, path.find('.', path.rfind('/') == path.npos ? 0 : path.rfind('/')));
}

std::shared_ptr<Texture> MakeTexture(const AssetFile& file) {
  return std::make_shared<Texture>(file.Bytes(), file.Name);
}

std::shared_ptr<SpriteAtlas> MakeAtlas(const AssetFile& file) {
  auto texture = file.Assets.Find<Texture>(WithoutEndings(file.Name));
  if (texture == nullptr) throw std::runtime_error("there is no picture of the same name.");
  return SpriteAtlas::Read(std::string(file.Text()), std::move(texture), file.Name);
}

std::shared_ptr<SkeletonData> MakeSkeleton(const AssetFile& file) {
  const auto atlas = file.Assets.Find<SpriteAtlas>(WithoutEndings(file.Name));
  if (atlas == nullptr || atlas->Sprites().empty())
    throw std::runtime_error("there is no atlas of the same name.");
  auto data = std::make_shared<SkeletonData>();
  ReadSkeleton(file.Text(), file.Name, {atlas}, 1 / atlas->Sprites().front()->PixelsPerUnit, *data);
  return data;
}

std::shared_ptr<TextAsset> MakeText(const AssetFile& file) {
  return std::make_shared<TextAsset>(TextAsset{WithoutEndings(file.Name), std::string(file.Text())});
}

std::shared_ptr<TextGroupAsset> MakeGroup(const AssetFile& file) {
  auto group = std::make_shared<TextGroupAsset>();
  for (const auto& [name, content] : file.Files) {
    const auto* text = reinterpret_cast<const char*>(content.data());
    group->TextAssets.push_back(
        {std::filesystem::path(name).stem().string(), std::string(text, content.size())});
  }
  return group;
}

std::shared_ptr<Sprite> FindSprite(IAssetSource& assets, const std::string& name) {
  for (std::size_t slash = name.rfind('/'); slash != name.npos && slash > 0;
       slash = name.rfind('/', slash - 1)) {
    const auto atlas = assets.Find<SpriteAtlas>(name.substr(0, slash));
    if (atlas == nullptr) continue;
    if (auto sprite = atlas->Find(name.substr(slash + 1))) return sprite;
  }
  const auto texture = assets.Find<Texture>(name);
  return texture != nullptr ? Sprite::Whole(texture) : nullptr;
}

// Loads the assets that a template names. Any text in it could be such a name, so errors are ignored here;
// they are reported when the template itself is made.
void LoadNamedAssets(const nlohmann::ordered_json& json, IAssetSource& assets) {
  if (json.is_structured()) {
    for (const auto& part : json) LoadNamedAssets(part, assets);
  } else if (json.is_string()) {
    for (const std::type_info* type : {&typeid(Sprite), &typeid(SkeletonData), &typeid(ObjectTemplate)}) {
      try {
        assets.FindAsset(*type, json.get_ref<const std::string&>());
      } catch (const std::exception&) {
      }
    }
  }
}

}  // namespace

AssetTypes EngineAssetTypes() {
  AssetTypes types;
  for (const char* ending : {".png", ".jpg"}) types.Add<Texture>(ending, MakeTexture);
  types.Add<SpriteAtlas>(".atlas.json", MakeAtlas);
  for (const char* ending : {".skeleton.json", ".skeleton.cbor"})
    types.Add<SkeletonData>(ending, MakeSkeleton);
  for (const char* ending : {".txt", ".json", ".bank"}) types.Add<TextAsset>(ending, MakeText);
  types.Add<TextGroupAsset>(".group", MakeGroup);
  types.AddPart<Sprite>(FindSprite);

  // Only the main thread may make these: neither the handles of objects nor the library that all fonts share
  // are thread-safe.
  types.Add<ObjectTemplate>(
      ".template.json",
      [](const AssetFile& file) {
        return std::make_shared<ObjectTemplate>(file.Name, file.Text(), &file.Assets);
      },
      AssetThread::Main, [](const AssetFile& file) { LoadNamedAssets(ReadJson(file.Text()), file.Assets); });
  for (const char* ending : {".ttf", ".otf"}) {
    types.Add<Font>(
        ending, [](const AssetFile& file) { return std::make_shared<Font>(file.Bytes(), file.Name); },
        AssetThread::Main);
  }
  return types;
}

}  // namespace kelpo
