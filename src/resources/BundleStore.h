#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "foundation/Value.h"
#include "resources/BundleLoader.h"

namespace kelpo {

// An asset that has been loaded.
struct StoredAsset {
  Value Asset;
  int RefsCount = 0;  // how many callers hold it
};

struct StoredBundle {
  PhysicalFile File;
  std::shared_ptr<Bundle> Open;
  int RefsCount = 0;  // its assets that are held, and open bundles that need it
  std::vector<std::int64_t> Needs = {};
  std::map<std::string, StoredAsset> Assets = {};  // also those that nobody holds any more
};

// Opens bundles, a few at a time, and closes them some minutes after their last use.
class BundleStore {
 public:
  explicit BundleStore(BundleOrigin origin) : _origin(std::move(origin)) {}

  void SetBaseUrl(std::string url) { _origin.BaseUrl = std::move(url); }

  StoredBundle* Find(std::int64_t fileId);

  // Returns null until the bundle is open; call it in every frame until then. Throws if the bundle can't be
  // opened. A call in a later frame tries again.
  StoredBundle* Open(const PhysicalFile& file);
  float ProgressOf(const PhysicalFile& file) const;

  void Retain(StoredBundle& bundle, StoredAsset& asset, int count = 1);
  void Release(StoredBundle& bundle, StoredAsset& asset);

  // In each frame, call BeginFrame first, then Open for all bundles that are needed, then EndFrame.
  // BeginFrame takes in the downloads that have arrived, and EndFrame starts new ones.
  void BeginFrame(float elapsed);
  void EndFrame();

  void Clear();  // also cancels downloads

 private:
  void Add(const PhysicalFile& file, std::shared_ptr<Bundle> bundle);
  void Release(StoredBundle& bundle);
  void CleanUp(float elapsed);
  void Close(StoredBundle& bundle);

  BundleOrigin _origin;
  std::map<std::int64_t, StoredBundle> _bundles;
  std::vector<std::unique_ptr<BundleLoader>> _loaders;
  std::vector<PhysicalFile> _wanted;            // requested in this frame
  std::map<std::int64_t, std::string> _failed;  // failed in this frame, with the reason

  std::map<std::int64_t, std::int64_t> _released;  // unused bundles, by the second of their release
  std::int64_t _clock = 0;
  std::int64_t _lastCleanUp = 0;
  float _second = 0;  // the part of a second that _clock doesn't include yet
};

}  // namespace kelpo
