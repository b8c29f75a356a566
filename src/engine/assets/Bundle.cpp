#include "engine/assets/Bundle.h"

#include <fmt/format.h>

#include <algorithm>
#include <unordered_map>

#include "machine/Files.h"

namespace kelpo {

namespace {

// Finds circular dependencies: returns true if this thread is already making the asset, or if the asset's
// maker waits, directly or indirectly, for one that this thread is making.
bool IsCircular(const OpenBundles& bundles, const Asset* asset) {
  while (asset != nullptr && asset->Maker != std::this_thread::get_id()) {
    const auto awaited = bundles.Awaited.find(asset->Maker);
    asset = awaited != bundles.Awaited.end() ? awaited->second : nullptr;
  }
  return asset != nullptr;
}

}  // namespace

Bundle::Bundle(std::vector<std::byte> file, std::string name, std::shared_ptr<OpenBundles> others)
    : _name(std::move(name)), _others(std::move(others)), _zip(std::move(file), _name) {
  std::unordered_map<std::string, std::size_t> indices;
  for (const ZipEntry& entry : _zip.Entries()) {
    ResolveInside({}, entry.Name);

    // The asset is the first folder with an ending of its own, or the file.
    const AssetType* type = nullptr;
    std::size_t end = 0;
    while (type == nullptr && end < entry.Name.size()) {
      end = std::min(entry.Name.find('/', end + 1), entry.Name.size());
      type = _others->Types.Find(std::string_view(entry.Name).substr(0, end));
    }
    if (type == nullptr) continue;

    const std::string asset = entry.Name.substr(0, end);
    const auto [index, isNew] = indices.emplace(asset, _assets.size());
    if (isNew) _assets.push_back(std::make_shared<Asset>(Asset{asset, type}));
    _assets[index->second]->Parts.push_back(entry.Name);
  }
}

std::vector<std::string> Bundle::Assets() const {
  std::vector<std::string> files;
  for (const auto& asset : _assets) files.push_back(asset->File);
  return files;
}

Value Bundle::Load(const std::type_info* type, std::string_view asset) {
  Locked lock(_others->Lock);
  Value found = Find(type, asset, lock);
  if (found.IsEmpty())
    throw std::runtime_error(fmt::format("There is no such asset in \"{}\": {}.", _name, asset));
  return found;
}

Value Bundle::FindAsset(const std::type_info& type, std::string_view name) {
  Locked lock(_others->Lock);
  if (Value own = Find(&type, name, lock); !own.IsEmpty()) return own;
  for (const auto& other : std::vector(_others->All)) {
    const auto bundle = other.lock();
    if (bundle == nullptr || bundle.get() == this) continue;
    if (Value found = bundle->Find(&type, name, lock); !found.IsEmpty()) return found;
  }
  lock.unlock();
  return _others->Types.FindPart(type, *this, std::string(name));
}

Value Bundle::Find(const std::type_info* type, std::string_view name, Locked& lock) {
  std::shared_ptr<Asset> found;
  for (const auto& asset : _assets) {
    if (type != nullptr && asset->Type->Type != *type) continue;
    if (asset->File == name) return Get(asset, lock);
    if (found == nullptr && asset->Name() == name) found = asset;
  }
  return found != nullptr ? Get(found, lock) : Value();
}

Value Bundle::Get(std::shared_ptr<Asset> asset, Locked& lock) {
  const std::thread::id self = std::this_thread::get_id();
  while (asset->Maker != std::thread::id()) {
    if (IsCircular(*_others, asset.get()))
      throw std::runtime_error(fmt::format("\"{}\" depends on itself.", asset->File));
    _others->Awaited[self] = asset.get();
    _others->IsMade.wait(lock);
    _others->Awaited.erase(self);
  }
  if (!asset->Object.IsEmpty()) {
    if (IsOnWrongThread(*asset)) throw NeedsMainThread(asset->File);
    return asset->Object;
  }
  asset->Maker = self;
  const auto finish = [&] {
    lock.lock();
    asset->Maker = {};
    _others->IsMade.notify_all();
  };
  lock.unlock();
  try {
    Value object = Make(*asset);
    finish();
    return asset->Object = std::move(object);
  } catch (...) {
    finish();
    throw;
  }
}

bool Bundle::IsOnWrongThread(const Asset& asset) const {
  return asset.Type->Thread == AssetThread::Main && std::this_thread::get_id() != _others->MainThread;
}

Value Bundle::Make(const Asset& asset) {
  try {
    std::vector<ZipItem> files;
    for (const std::string& part : asset.Parts) files.push_back({part, _zip.Read(part)});
    if (!IsOnWrongThread(asset)) return asset.Type->Make({asset.File, files, *this});
    if (asset.Type->Prepare) asset.Type->Prepare({asset.File, files, *this});
    throw NeedsMainThread(asset.File);
  } catch (const NeedsMainThread&) {
    throw;
  } catch (const std::exception& error) {
    throw std::runtime_error(
        fmt::format("The asset \"{}\" of \"{}\" is broken: {}", asset.File, _name, error.what()));
  }
}

}  // namespace kelpo
