#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "foundation/ICoroutineManager.h"
#include "resources/BundleStore.h"
#include "resources/Notifier.h"
#include "resources/ResourceCatalogue.h"

namespace kelpo {

// Gives assets by their id, out of bundles that it fetches when they are wanted. Who asks for one holds it
// until he gives it back:
//
//     resources.Load<SpriteAtlas>("atlases_mainhud", [this](const auto& atlas) { ... }).AddTo(Alive);
//
// For the main thread. What can't be loaded stands in the log once, with the reason.
class ResourceManager {
 public:
  // All but the settings must outlive it.
  ResourceManager(ResourcesSystemConfig config, AssetLibrary& library, IHttpClient& http,
                  const IMachine& machine, ICoroutineManager& routines);
  ~ResourceManager();
  ResourceManager(const ResourceManager&) = delete;
  ResourceManager& operator=(const ResourceManager&) = delete;

  // Fetches the catalogue from a folder of the server. Before that there is nothing to be had. Another one is
  // fetched after a Reset.
  void Initialize(const std::string& resourceDir, const std::shared_ptr<Notifier>& notifier);

  // Holds the asset until the result ends; nobody is called after that. What is there already is given
  // before this returns.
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

  // The same for all of these, or none. The progress goes from 0 to 1.
  [[nodiscard]] Disposable Load(const std::vector<std::string>& ids, std::function<void()> taken,
                                std::function<void()> failed = nullptr,
                                std::function<void(float)> progress = nullptr);

  // The same for who gives back by himself: each success is one more holding of the asset, or of all.
  void LoadAsync(const std::string& id, const std::shared_ptr<Notifier>& notifier);
  void PreloadAsync(const std::vector<std::string>& ids, const std::shared_ptr<Notifier>& notifier);
  void Unload(const std::string& id);
  void Unload(const std::vector<std::string>& ids);  // each of them once

  // For who holds the asset already, or knows who does.
  template <typename T>
  std::shared_ptr<T> GetFromCacheOrFail(const std::string& id) {
    const Value& asset = GetFromCacheOrFail(id, typeid(std::shared_ptr<T>));
    return asset.As<std::shared_ptr<T>>();
  }
  bool IsCached(const std::string& id) { return FindAsset(id).second != nullptr; }

  // Somebody waits for something.
  bool IsLoading() const {
    return !_requests.empty() || (_initializing != nullptr && !_initializing->IsDisposed());
  }

  std::shared_ptr<Notifier> GetNotifier(CompositeDisposable& owner) { return _notifiers.GetNotifier(owner); }

  // Lets go of everything but the catalogue. Who waits gets no answer, and what was given needn't come back.
  // False when downloads should go, too, but can't be deleted.
  bool Reset(bool clearDownloadCache);

 private:
  // One load in flight, for all who ask for the asset meanwhile.
  struct Request {
    LogicalFile Resource;
    std::vector<std::vector<PhysicalFile>> Levels;  // of bundles that it takes
    std::shared_ptr<Notifier> Root;
    int Requests = 0;  // who still wait
    std::shared_ptr<Loading<Value>> Asset = nullptr;
    Value Result = {};
    float Progress = 0;
    bool IsOver = false;
  };

  Disposable Hold(const std::vector<std::string>& ids, const std::shared_ptr<Notifier>& notifier);
  std::pair<StoredBundle*, StoredAsset*> FindAsset(const std::string& id);
  const Value& GetFromCacheOrFail(const std::string& id, const std::type_info& type);

  Coroutine LoadCatalogue(std::shared_ptr<Notifier> root);
  std::shared_ptr<HttpExchange> Fetch(const std::string& url);
  std::string TakeCatalogue(const HttpExchange& answer);
  void Keep(const std::vector<std::byte>& catalogue) const;

  std::shared_ptr<Request> MakeRequest(const LogicalFile& resource);
  Coroutine Work();
  void Update();
  bool Advance(Request& request);  // true when the result is there
  float ProgressOf(const Request& request) const;
  void Clear();

  const ResourcesSystemConfig _config;
  AssetLibrary& _library;
  IHttpClient& _http;
  ICoroutineManager& _routines;
  const std::uint64_t _tag;
  const DownloadCache _downloads;
  const std::filesystem::path _catalogueFolder;

  NotifierPool _notifiers;
  std::string _baseUrl;
  std::shared_ptr<Notifier> _initializing;
  ResourceCatalogue _catalogue;
  BundleStore _store;
  std::vector<std::shared_ptr<Request>> _requests;
  std::shared_ptr<int> _era;  // ends when all holdings do
};

}  // namespace kelpo
