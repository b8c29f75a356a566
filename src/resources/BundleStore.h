#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "foundation/Value.h"
#include "resources/BundleLoader.h"

namespace kelpo {

// An asset that somebody has asked for.
struct StoredAsset {
  Value Asset;
  int RefsCount = 0;  // who hold it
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

  // Null until it's open: who wants it asks in every frame. Throws why it can't be opened; who asks in a
  // later frame begins anew.
  StoredBundle* Open(const PhysicalFile& file);
  float ProgressOf(const PhysicalFile& file) const;

  void Take(StoredBundle& bundle, StoredAsset& asset, int count = 1);
  void Release(StoredBundle& bundle, StoredAsset& asset);

  // The frame of the store begins with what has arrived. Then the others ask, and it ends with new downloads.
  void BeginFrame(float elapsed);
  void EndFrame();

  void Clear();  // ends downloads, too

 private:
  void Add(const PhysicalFile& file, std::shared_ptr<Bundle> bundle);
  void Release(StoredBundle& bundle);
  void CleanUp(float elapsed);
  void Close(StoredBundle& bundle);

  BundleOrigin _origin;
  std::map<std::int64_t, StoredBundle> _bundles;
  std::vector<std::unique_ptr<BundleLoader>> _loaders;
  std::vector<PhysicalFile> _wanted;            // in this frame
  std::map<std::int64_t, std::string> _failed;  // in this frame, and why

  std::map<std::int64_t, std::int64_t> _released;  // bundles that nobody uses, by the second since when
  std::int64_t _clock = 0;
  std::int64_t _lastCleanUp = 0;
  float _second = 0;  // the part of one that the clock hasn't counted yet
};

}  // namespace kelpo
