#pragma once

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/assets/AssetLibrary.h"
#include "engine/assets/BundleDownload.h"
#include "reactive/Disposable.h"

namespace kelpo {

// Where an asset is: in which file of the catalogue, and what it's called there.
struct ResourceEntry {
  std::string Id, Bundle, AssetName;
  std::vector<std::string> Needs = {};  // other bundles, the deepest first
};

// Gives assets by their id. Who asks for one holds it until he gives it back.
class ResourceManager {
 public:
  using Taken = std::function<void(const Value& asset)>;  // empty: it failed
  using Fetch = std::function<std::shared_ptr<Loading<std::shared_ptr<Bundle>>>(const std::string& bundle)>;

  ResourceManager(AssetLibrary& library, std::vector<ResourceEntry> catalogue, Fetch fetch);

  // Holds the asset until the result ends; nobody is called after that. What is there already is given
  // before this returns.
  template <typename T>
  [[nodiscard]] Disposable Load(const std::string& id, std::function<void(const std::shared_ptr<T>&)> taken,
                                std::function<void()> failed = nullptr) {
    const auto isWanted = std::make_shared<bool>(true);
    LoadAsync(id, [=](const Value& asset) {
      if (!*isWanted) return;
      if (!asset.IsEmpty()) return taken(asset.As<std::shared_ptr<T>>());
      if (failed) failed();
    });
    return Disposable::Of([this, id, isWanted] {
      *isWanted = false;
      Unload(id);
    });
  }

  void LoadAsync(const std::string& id, Taken taken);
  void Unload(const std::string& id);
  template <typename T>
  std::shared_ptr<T> GetFromCacheOrFail(const std::string& id) const {
    const auto found = _assets.find(id);
    if (found == _assets.end() || found->second.Asset.IsEmpty())
      throw std::runtime_error("Resource with id \"" + id + "\" was not cached!");
    return found->second.Asset.As<std::shared_ptr<T>>();
  }

  void Update();  // once a frame

 private:
  struct OpenBundle {
    std::shared_ptr<Loading<std::shared_ptr<Bundle>>> Opening;
    std::shared_ptr<Bundle> Open;
    int Users = 0;
  };
  struct Resource {
    std::shared_ptr<class Loading<Value>> Loading;
    Value Asset;
    int Users = 0;
    std::vector<Taken> Waiting;
  };
  static constexpr int MaxParallel = 3;

  bool Advance(const ResourceEntry& entry, Resource& resource);
  bool IsOpen(const std::string& name);
  static void Answer(Resource& resource);

  AssetLibrary& _library;
  std::map<std::string, ResourceEntry> _catalogue;
  Fetch _fetch;
  std::map<std::string, OpenBundle> _bundles;
  std::map<std::string, Resource> _assets;
};

}  // namespace kelpo
