#include "showcase/HeroModel.h"

#include <nlohmann/json.hpp>
#include <string>

#include "engine/assets/AssetTypes.h"
#include "engine/assets/TextAsset.h"
#include "engine/skeleton/SkeletonReader.h"

namespace kelpo {

namespace {

template <typename T>
std::shared_ptr<T> Find(IAssetSource& assets, const std::string& name) {
  auto found = assets.Find<T>(name);
  if (found == nullptr) throw std::runtime_error("There is no \"" + name + "\".");
  return found;
}

std::shared_ptr<const SkeletonData> ReadSide(const AssetFile& file, const std::string& side) {
  auto data = std::make_shared<SkeletonData>();
  for (const std::string part : nlohmann::json::parse(file.Text())) {
    const auto atlas = Find<SpriteAtlas>(file.Assets, part);
    const auto text = Find<TextAsset>(file.Assets, part + side);
    ReadSkeleton(text->Text, text->Name, {atlas}, 1 / atlas->Sprites().front()->PixelsPerUnit, *data);
  }
  return data;
}

}  // namespace

std::shared_ptr<HeroModel> HeroModel::Read(const AssetFile& file) {
  return std::make_shared<HeroModel>(HeroModel{ReadSide(file, "_front"), ReadSide(file, "_back")});
}

}  // namespace kelpo
