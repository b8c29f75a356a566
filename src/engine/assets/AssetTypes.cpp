#include "engine/assets/AssetTypes.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "machine/ReadJson.h"

namespace kelpo {

void AssetTypes::Add(AssetType type) {
  const auto place = std::find_if(_types.begin(), _types.end(), [&](const AssetType& other) {
    return other.Ending.size() < type.Ending.size();
  });
  _types.insert(place, std::move(type));
}

const AssetType* AssetTypes::Find(std::string_view file) const {
  const auto found = std::find_if(_types.begin(), _types.end(),
                                  [file](const AssetType& type) { return file.ends_with(type.Ending); });
  return found == _types.end() ? nullptr : &*found;
}

Value AssetTypes::FindPart(const std::type_info& type, IAssetSource& assets, const std::string& name) const {
  const auto find = _parts.find(type);
  return find == _parts.end() ? Value() : find->second(assets, name);
}

void AssetTypes::ReadRecord(const AssetFile& file, const std::function<void(const TemplateValue&)>& read) {
  const nlohmann::ordered_json json = ReadJson(file.Text());
  read(TemplateValue(json, nullptr, &file.Assets));
}

}  // namespace kelpo
