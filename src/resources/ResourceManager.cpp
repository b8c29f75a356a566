#include "resources/ResourceManager.h"

#include <algorithm>

#include "foundation/LogManager.h"

namespace kelpo {

ResourceManager::ResourceManager(AssetLibrary& library, std::vector<ResourceEntry> catalogue, Fetch fetch)
    : _library(library), _fetch(std::move(fetch)) {
  for (ResourceEntry& entry : catalogue) _catalogue.emplace(entry.Id, std::move(entry));
}

void ResourceManager::LoadAsync(const std::string& id, Taken taken) {
  if (!_catalogue.contains(id)) return taken({});
  Resource& resource = _assets[id];
  ++resource.Users;
  if (!resource.Asset.IsEmpty()) return taken(resource.Asset);
  resource.Waiting.push_back(std::move(taken));
}

void ResourceManager::Unload(const std::string& id) {
  const auto found = _assets.find(id);
  if (found == _assets.end() || --found->second.Users > 0) return;
  const ResourceEntry& entry = _catalogue.at(id);
  _assets.erase(found);
  const auto release = [this](const std::string& bundle) {
    const auto open = _bundles.find(bundle);
    if (open != _bundles.end() && --open->second.Users <= 0) _bundles.erase(open);  // later, by the clock
  };
  release(entry.Bundle);
  std::ranges::for_each(entry.Needs, release);
}

void ResourceManager::Update() {
  std::vector<std::string> waiting;
  for (const auto& [id, resource] : _assets) {
    if (!resource.Waiting.empty()) waiting.push_back(id);
  }
  for (const std::string& id : waiting) {
    Resource& resource = _assets.at(id);
    try {
      if (Advance(_catalogue.at(id), resource)) Answer(resource);
    } catch (const std::exception& error) {
      Error(LogOf<ResourceManager>(), "Unable to load resource: " + id, error);
      Answer(resource);
      _assets.erase(id);
    }
  }
}

void ResourceManager::Answer(Resource& resource) {
  const Value asset = resource.Asset;  // who is told may give it back
  for (const Taken& taken : std::exchange(resource.Waiting, {})) taken(asset);
}

// True when the asset is there.
bool ResourceManager::Advance(const ResourceEntry& entry, Resource& resource) {
  if (resource.Loading == nullptr) {
    const bool hasAll =
        std::ranges::all_of(entry.Needs, [this](const std::string& name) { return IsOpen(name); });
    if (!hasAll || !IsOpen(entry.Bundle)) return false;
    for (const std::string& name : entry.Needs) ++_bundles.at(name).Users;
    OpenBundle& home = _bundles.at(entry.Bundle);
    ++home.Users;
    resource.Loading = _library.LoadAsync(home.Open, entry.AssetName);
  }
  if (!resource.Loading->IsDone()) return false;
  resource.Asset = resource.Loading->Result();
  return true;
}

bool ResourceManager::IsOpen(const std::string& name) {
  OpenBundle& bundle = _bundles[name];
  if (bundle.Open != nullptr) return true;
  if (bundle.Opening == nullptr) {
    const auto isOpening = [](const auto& other) { return other.second.Opening != nullptr; };
    if (std::ranges::count_if(_bundles, isOpening) >= MaxParallel) return false;
    bundle.Opening = _fetch(name);
  }
  if (!bundle.Opening->IsDone()) return false;
  bundle.Open = std::exchange(bundle.Opening, nullptr)->Result();
  return true;
}

}  // namespace kelpo
