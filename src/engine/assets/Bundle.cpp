#include "engine/assets/Bundle.h"

#include <fmt/format.h>

#include <algorithm>
#include <unordered_map>

#include "engine/machine/Files.h"

namespace kelpo {

Bundle::Bundle(std::vector<std::byte> file, std::string name, std::shared_ptr<OpenBundles> others)
    : _name(std::move(name)),
      _others(std::move(others)),
      _zip(std::make_unique<ZipReader>(std::move(file), _name)) {
  std::unordered_map<std::string, std::size_t> places;
  for (const ZipEntry& entry : _zip->Entries()) {
    PlaceInside({}, entry.Name);

    // The asset is the first folder with an ending of its own, or the file.
    const AssetType* type = nullptr;
    std::size_t end = 0;
    while (type == nullptr && end < entry.Name.size()) {
      end = std::min(entry.Name.find('/', end + 1), entry.Name.size());
      type = _others->Types.Find(std::string_view(entry.Name).substr(0, end));
    }
    if (type == nullptr) continue;

    const std::string asset = entry.Name.substr(0, end);
    const auto [place, isNew] = places.emplace(asset, _assets.size());
    if (isNew) _assets.push_back({asset, type});
    _assets[place->second].Parts.push_back(entry.Name);
  }
}

std::vector<std::string> Bundle::Assets() const {
  std::vector<std::string> files;
  for (const Asset& asset : _assets) files.push_back(asset.File);
  return files;
}

Value Bundle::Load(const std::type_info* type, std::string_view asset) {
  const std::lock_guard lock(_others->Lock);
  Value found = Find(type, asset);
  if (found.IsEmpty())
    throw std::runtime_error(fmt::format("There is no such asset in \"{}\": {}.", _name, asset));
  return found;
}

Value Bundle::FindAsset(const std::type_info& type, std::string_view name) {
  const std::lock_guard lock(_others->Lock);
  if (Value own = Find(&type, name); !own.IsEmpty()) return own;
  for (const auto& other : std::vector(_others->All)) {
    const auto bundle = other.lock();
    if (bundle == nullptr || bundle.get() == this) continue;
    if (Value found = bundle->Find(&type, name); !found.IsEmpty()) return found;
  }
  return _others->Types.FindPart(type, *this, std::string(name));
}

Value Bundle::Find(const std::type_info* type, std::string_view name) {
  Asset* found = nullptr;
  for (Asset& asset : _assets) {
    if (type != nullptr && asset.Type->Type != *type) continue;
    if (asset.File == name) return Make(asset);
    if (found == nullptr && asset.Name() == name) found = &asset;
  }
  return found != nullptr ? Make(*found) : Value();
}

Value Bundle::Make(Asset& asset) {
  if (!asset.Object.IsEmpty()) return asset.Object;
  if (asset.Type->Thread == AssetThread::Main && std::this_thread::get_id() != _others->MainThread) {
    throw NeedsMainThread(fmt::format("Only the main thread can make \"{}\".", asset.File));
  }
  if (asset.IsBeingMade) throw std::runtime_error(fmt::format("\"{}\" needs itself.", asset.File));

  asset.IsBeingMade = true;
  try {
    std::vector<ZipItem> files;
    for (const std::string& part : asset.Parts) files.push_back({part, _zip->Read(part)});
    asset.Object = asset.Type->Make({asset.File, files, *this});
  } catch (const NeedsMainThread&) {
    asset.IsBeingMade = false;
    throw;
  } catch (const std::exception& error) {
    asset.IsBeingMade = false;
    throw std::runtime_error(
        fmt::format("The asset \"{}\" of \"{}\" is broken: {}", asset.File, _name, error.what()));
  }
  asset.IsBeingMade = false;
  return asset.Object;
}

void Bundle::Unload() {
  const std::lock_guard lock(_others->Lock);
  _assets.clear();
  _zip = nullptr;
}

}  // namespace kelpo
