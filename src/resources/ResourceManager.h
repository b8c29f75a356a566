#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "catalogue/ResourceCatalogue.h"
#include "engine/device/Machine.h"
#include "foundation/ICoroutineManager.h"
#include "resources/BundleStore.h"
#include "resources/CatalogueDownload.h"
#include "resources/Notifier.h"

namespace kelpo {

// Loads assets by their id, from bundles that it downloads when they are needed. The caller holds an asset
// until the returned Disposable ends:
//
//     resources.Load<SpriteAtlas>("atlases_mainhud", [this](const auto& atlas) { ... }).AddTo(Alive);
//
// For the main thread only. If an asset can't be loaded, the reason is logged once.
class ResourceManager {
 public:
  // All parameters but the config must outlive it.
  ResourceManager(ResourcesSystemConfig config, AssetLibrary& library, IHttpClient& http,
                  const IMachine& machine, ICoroutineManager& routines);
  ~ResourceManager();
  ResourceManager(const ResourceManager&) = delete;
  ResourceManager& operator=(const ResourceManager&) = delete;

  // Downloads the catalogue from a folder of the server; nothing can be loaded before that. Call Reset before
  // fetching another one.
  void Initialize(const std::string& resourceDir, const std::shared_ptr<Notifier>& notifier);

  // Holds the asset until the result ends; no function is called after that. If the asset is loaded already,
  // `taken` is called before this returns.
  template <typename T>
  [[nodiscard]] Disposable Load(const std::string& id, std::function<void(const std::shared_ptr<T>&)> taken,
                                std::function<void()> failed = nullptr,
                                std::function<void(float)> progress = nullptr) {
    const auto notifier = _notifiers.GetNotifier();
    if (progress) notifier->OnProgressChange(std::move(progress));
    notifier->OnFail(failed).OnSuccess([taken = std::move(taken), failed](const Value& asset) {
      if (failed && !asset.Is<std::shared_ptr<T>>()) failed();
      taken(Notifier::As<T>(asset));
    });
    return Hold({id}, notifier);
  }

  // The same for several assets: all of them are loaded, or none. The progress goes from 0 to 1.
  [[nodiscard]] Disposable Load(const std::vector<std::string>& ids, std::function<void()> taken,
                                std::function<void()> failed = nullptr,
                                std::function<void(float)> progress = nullptr);

  // The same for callers that unload by themselves: each success needs one Unload, of the asset or of all.
  void LoadAsync(const std::string& id, const std::shared_ptr<Notifier>& notifier);
  void PreloadAsync(const std::vector<std::string>& ids, const std::shared_ptr<Notifier>& notifier);
  void Unload(const std::string& id);
  void Unload(const std::vector<std::string>& ids);  // duplicates count once

  // Returns a loaded asset, and throws if it isn't loaded. A caller must hold it while it's used.
  template <typename T>
  std::shared_ptr<T> GetFromCacheOrFail(const std::string& id) {
    const Value& asset = GetFromCacheOrFail(id, typeid(std::shared_ptr<T>));
    return asset.As<std::shared_ptr<T>>();
  }
  bool IsCached(const std::string& id) { return FindAsset(id).second != nullptr; }

  // True while a caller waits for an asset or the catalogue.
  bool IsLoading() const {
    return !_requests.empty() || (_initializing != nullptr && !_initializing->IsDisposed());
  }

  std::shared_ptr<Notifier> GetNotifier(CompositeDisposable& owner) { return _notifiers.GetNotifier(owner); }

  // Releases everything but the catalogue. Callers that still wait get no answer, and assets needn't be
  // unloaded afterwards. Returns false if the downloads should be deleted, too, but can't be.
  bool Reset(bool clearDownloadCache);

 private:
  // One load in progress, shared by all callers that want the asset.
  struct Request {
    LogicalFile Resource;
    std::vector<std::vector<PhysicalFile>> Levels;  // the bundles that it needs, as LevelsOf returns them
    std::shared_ptr<Notifier> Root;
    int Callers = 0;  // how many still wait
    std::shared_ptr<Loading<Value>> Asset = nullptr;
    Value Result = {};
    float Progress = 0;
    bool IsOver = false;
  };

  Disposable Hold(const std::vector<std::string>& ids, const std::shared_ptr<Notifier>& notifier);
  std::pair<StoredBundle*, StoredAsset*> FindAsset(const std::string& id);
  const Value& GetFromCacheOrFail(const std::string& id, const std::type_info& type);

  std::shared_ptr<Request> MakeRequest(const LogicalFile& resource);
  Coroutine Work();
  void Update();
  bool Advance(Request& request);  // true when the result is there
  float ProgressOf(const Request& request) const;
  void Clear();

  const ResourcesSystemConfig _config;
  AssetLibrary& _library;
  ICoroutineManager& _routines;
  const std::uint64_t _tag;
  const DownloadCache _downloads;

  NotifierPool _notifiers;
  std::shared_ptr<Notifier> _initializing;
  ResourceCatalogue _catalogue;
  CatalogueDownload _catalogueDownload;
  BundleStore _store;
  std::vector<std::shared_ptr<Request>> _requests;
  std::shared_ptr<int> _generation;  // a new one after each Reset: Disposables from before it do nothing
};

}  // namespace kelpo
