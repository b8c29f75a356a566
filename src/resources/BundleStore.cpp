#include "resources/BundleStore.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "foundation/LogManager.h"

namespace kelpo {

StoredBundle* BundleStore::Find(std::int64_t fileId) {
  const auto found = _bundles.find(fileId);
  return found != _bundles.end() ? &found->second : nullptr;
}

StoredBundle* BundleStore::Open(const PhysicalFile& file) {
  if (StoredBundle* bundle = Find(file.FileId)) return bundle;
  if (const auto failed = _failed.find(file.FileId); failed != _failed.end())
    throw std::runtime_error(failed->second);
  const auto isSame = [&file](const PhysicalFile& other) { return other.FileId == file.FileId; };
  if (std::ranges::none_of(_wanted, isSame)) _wanted.push_back(file);
  return nullptr;
}

float BundleStore::ProgressOf(const PhysicalFile& file) const {
  if (_bundles.contains(file.FileId)) return 1;
  const auto loader =
      std::ranges::find(_loaders, file.FileId, [](const auto& it) { return it->File().FileId; });
  return loader != _loaders.end() ? (*loader)->Progress() : 0;
}

void BundleStore::BeginFrame(float elapsed) {
  CleanUp(elapsed);
  _wanted.clear();
  for (const auto& loader : _loaders) {
    if (!loader->IsDone()) continue;
    const PhysicalFile& file = loader->File();
    try {
      Add(file, loader->Result());
    } catch (const std::exception& error) {
      _failed[file.FileId] = "The bundle \"" + file.Url + "\" can't be opened: " + error.what();
    }
  }
  std::erase_if(_loaders, [this](const auto& loader) {
    const std::int64_t id = loader->File().FileId;
    return _bundles.contains(id) || _failed.contains(id);
  });
}

// Compressed and uncompressed bundles never load together; uncompressed ones go first.
void BundleStore::EndFrame() {
  _failed.clear();  // every caller of this frame got the error
  const bool isUncompressed = std::ranges::any_of(_wanted, &PhysicalFile::IsUncompressed);
  const auto hinders = [&](const auto& loader) { return loader->File().IsUncompressed() != isUncompressed; };
  if (std::ranges::any_of(_loaders, hinders)) return;
  for (const PhysicalFile& file : _wanted) {
    const auto isSame = [&file](const auto& loader) { return loader->File().FileId == file.FileId; };
    if (file.IsUncompressed() != isUncompressed || std::ranges::any_of(_loaders, isSame)) continue;
    if (std::cmp_greater_equal(_loaders.size(), _origin.Config.MaxParallelBundleTasks)) return;
    try {
      _loaders.push_back(std::make_unique<BundleLoader>(_origin, file));
    } catch (const std::exception& error) {
      _failed[file.FileId] = error.what();
    }
  }
}

// The bundles that the new one needs are open by then. It isn't used yet, so it counts as released.
void BundleStore::Add(const PhysicalFile& file, std::shared_ptr<Bundle> bundle) {
  StoredBundle& added = _bundles[file.FileId] = {file, std::move(bundle)};
  for (const std::int64_t id : file.Dependencies) {
    StoredBundle* needed = Find(id);
    if (needed == nullptr) continue;
    ++needed->RefsCount;
    added.Needs.push_back(id);
  }
  ++added.RefsCount;
  Release(added);
}

void BundleStore::Retain(StoredBundle& bundle, StoredAsset& asset, int count) {
  if (asset.RefsCount == 0 && count > 0) ++bundle.RefsCount;
  asset.RefsCount += count;
}

void BundleStore::Release(StoredBundle& bundle, StoredAsset& asset) {
  if (asset.RefsCount > 0 && --asset.RefsCount == 0) Release(bundle);
}

void BundleStore::Release(StoredBundle& bundle) {
  if (--bundle.RefsCount > 0) return;
  const std::int64_t id = bundle.File.FileId;
  std::erase_if(_released, [id](const auto& entry) { return entry.second == id; });
  std::int64_t since = _clock;
  while (!_released.emplace(since, id).second) ++since;
}

// Closes bundles that nobody has used for twice their lifetime.
void BundleStore::CleanUp(float elapsed) {
  _second += elapsed;
  if (_second >= 1) _clock += static_cast<std::int64_t>(std::exchange(_second, 0.0f));
  if (_clock - _lastCleanUp <= _origin.Config.CleanUpDelay) return;
  _lastCleanUp = _clock;
  Trace(LogOf<BundleStore>(), "Resource System Cleanup");
  while (!_released.empty() && _clock - _released.begin()->first >= 2 * _origin.Config.UnusedBundleLifeTime) {
    StoredBundle& bundle = _bundles.at(_released.extract(_released.begin()).mapped());
    if (bundle.RefsCount == 0) Close(bundle);
  }
}

void BundleStore::Close(StoredBundle& bundle) {
  Trace(LogOf<BundleStore>(), "Unloading bundle: " + bundle.File.Url);
  const std::vector<std::int64_t> needed = bundle.Needs;
  _bundles.erase(bundle.File.FileId);
  for (const std::int64_t id : needed) Release(_bundles.at(id));
}

void BundleStore::Clear() {
  _loaders.clear();
  _wanted.clear();
  _failed.clear();
  _released.clear();
  _bundles.clear();
}

}  // namespace kelpo
