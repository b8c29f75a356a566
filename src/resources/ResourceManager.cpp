#include "resources/ResourceManager.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <map>
#include <stdexcept>
#include <utility>

#include "foundation/LogManager.h"
#include "foundation/PathSeparator.h"
#include "machine/Files.h"
#include "resources/LoadTogether.h"

namespace kelpo {

namespace {

ILogger& Log() { return LogOf<ResourceManager>(); }

}  // namespace

ResourceManager::ResourceManager(ResourcesSystemConfig config, AssetLibrary& library, IHttpClient& http,
                                 const IMachine& machine, ICoroutineManager& routines)
    : _config(std::move(config)),
      _library(library),
      _routines(routines),
      _tag(routines.NewCoroutineTag()),
      _downloads(machine.DataFolder() / "bundles"),
      _catalogue(machine.Kind(), "Unknown"),  // all players get the default variants
      _catalogueDownload(_config, http, _catalogue, machine.DataFolder() / "resources"),
      _store({_config, library, http, _downloads}),
      _generation(std::make_shared<int>()) {
  _routines.RunCoroutine(Work(), _tag);
}

ResourceManager::~ResourceManager() { Clear(); }

Coroutine ResourceManager::Work() {
  while (true) {
    co_yield 0.0f;
    Update();
  }
}

void ResourceManager::Initialize(const std::string& resourceDir, const std::shared_ptr<Notifier>& notifier) {
  if (_initializing != nullptr && !_initializing->IsDisposed()) return _initializing->Subscribe(notifier);
  _initializing = _notifiers.GetNotifier();
  _initializing->Subscribe(notifier);
  std::string baseUrl;
  try {
    ResolveInside({}, resourceDir);
    baseUrl = NormalizeSeparators(_config.BaseUrl, PathSeparator::ForwardSlash, true) + resourceDir;
    _store.SetBaseUrl(baseUrl);
  } catch (const std::exception& error) {
    Error(Log(), "Unable to initialize data facade", error);
    return _initializing->Fail();
  }
  _routines.RunCoroutine(_catalogueDownload.Run(baseUrl, _initializing), _tag);
}

std::pair<StoredBundle*, StoredAsset*> ResourceManager::FindAsset(const std::string& id) {
  const LogicalFile* resource = _catalogue.FindResource(id);
  StoredBundle* bundle = resource != nullptr ? _store.Find(resource->FileId) : nullptr;
  if (bundle == nullptr) return {};
  const auto asset = bundle->Assets.find(id);
  return {bundle, asset != bundle->Assets.end() ? &asset->second : nullptr};
}

void ResourceManager::LoadAsync(const std::string& id, const std::shared_ptr<Notifier>& notifier) {
  if (notifier->IsDisposed()) return;
  if (const auto [bundle, asset] = FindAsset(id); asset != nullptr) {
    _store.Retain(*bundle, *asset);
    return notifier->Success(Value(asset->Asset));
  }

  auto request = std::ranges::find(_requests, id, [](const auto& it) { return it->Resource.ResourceId; });
  if (request == _requests.end()) {
    const LogicalFile* resource = _catalogue.FindResource(id);
    if (resource == nullptr) Error(Log(), "Unable to resolve resource: " + id);
    const auto made = resource != nullptr ? MakeRequest(*resource) : nullptr;
    if (made == nullptr) return notifier->Fail();
    request = _requests.insert(request, made);
  }
  ++(*request)->Callers;
  // When the request is over, every waiting caller counts as a holder of the asset. A notifier that is
  // disposed before it gets the answer has to give its share back.
  notifier->OnDisposed([this, generation = std::weak_ptr(_generation), weak = std::weak_ptr(*request),
                        caller = notifier.get()] {
    const auto awaited = weak.lock();
    if (awaited == nullptr || generation.expired() || caller->HasSucceeded()) return;
    if (!awaited->IsOver) {
      --awaited->Callers;
    } else if (!awaited->Result.IsEmpty()) {
      Unload(awaited->Resource.ResourceId);
    }
  });
  (*request)->Root->Subscribe(notifier);
}

std::shared_ptr<ResourceManager::Request> ResourceManager::MakeRequest(const LogicalFile& resource) {
  std::vector<std::vector<PhysicalFile>> levels;
  try {
    levels = _catalogue.LevelsOf(resource.FileId);
  } catch (const std::exception& error) {
    Error(Log(), "Unable to resolve dependencies for resource: " + resource.ResourceId + "!", error);
    return nullptr;
  }
  const PhysicalFile& home = levels.back().front();
  if (home.IsUncompressed() && levels.size() > 1) {
    Error(Log(), fmt::format("Uncompressed bundle [{}] cannot have dependencies:\n{}", resource.ResourceId,
                             fmt::join(home.Dependencies, "\n-")));
    return nullptr;
  }
  return std::make_shared<Request>(Request{resource, std::move(levels), _notifiers.GetNotifier()});
}

void ResourceManager::Update() {
  _store.BeginFrame(_routines.LastDeltaTime());
  std::erase_if(_requests, [](const auto& request) { return request->Callers == 0; });
  std::map<std::string, std::vector<std::string>> failures;  // by their reason
  for (const auto& request : _requests) {
    try {
      request->IsOver = Advance(*request);
    } catch (const std::exception& error) {
      request->IsOver = true;
      failures[error.what()].push_back(request->Resource.ResourceId);
    }
  }
  for (const auto& [reason, ids] : failures) {
    const std::string others = ids.size() > 1 ? fmt::format(" and {} others", ids.size() - 1) : "";
    Error(Log(), "Unable to load resource: " + ids.front() + others, std::runtime_error(reason));
  }
  _store.EndFrame();

  // The listeners may make new requests or destroy this object, so no member is used once they are called.
  const auto requests = _requests;
  std::erase_if(_requests, [](const auto& request) { return request->IsOver; });
  for (const auto& request : requests) {
    if (!request->IsOver) {
      request->Root->ProgressChanged(request->Progress);
    } else if (request->Result.IsEmpty()) {
      request->Root->Fail();
    } else {
      request->Root->Success(request->Result);
    }
  }
}

bool ResourceManager::Advance(Request& request) {
  request.Progress = ProgressOf(request);
  StoredBundle* home = nullptr;
  for (const auto& level : request.Levels) {
    bool isOpen = true;
    for (const PhysicalFile& file : level) {
      home = _store.Open(file);
      isOpen = isOpen && home != nullptr;
    }
    if (!isOpen) return false;
  }

  const auto& [id, assetName, fileId] = request.Resource;
  if (request.Asset == nullptr) request.Asset = _library.LoadAsync(home->Open, assetName);
  if (!request.Asset->IsDone()) return false;
  request.Result = request.Asset->Result();
  StoredAsset& stored = home->Assets[id];
  stored.Asset = request.Result;
  _store.Retain(*home, stored, request.Callers);
  return true;
}

// Bundles are weighted by their size. Loading the asset itself counts for a fifth of its bundle.
float ResourceManager::ProgressOf(const Request& request) const {
  float whole = 0, done = 0, last = 0;
  for (const auto& level : request.Levels) {
    for (const PhysicalFile& file : level) {
      last = static_cast<float>(file.Size);
      whole += last;
      done += last * _store.ProgressOf(file);
    }
  }
  const float missing = request.Asset != nullptr ? 1 - request.Asset->Progress() : 1;
  return std::max(0.0f, done - 0.2f * last * missing) / whole;
}

void ResourceManager::PreloadAsync(const std::vector<std::string>& ids,
                                   const std::shared_ptr<Notifier>& notifier) {
  if (ids.empty()) throw std::invalid_argument("Trying to load empty list of resources");
  std::vector<std::string> unknown;
  std::ranges::copy_if(Distinct(ids), std::back_inserter(unknown),
                       [this](const std::string& id) { return _catalogue.FindResource(id) == nullptr; });
  if (!unknown.empty()) {
    Error(Log(), fmt::format("Unable to resolve resource: {}", fmt::join(unknown, ", ")));
    return notifier->Fail();
  }
  const auto unload = [this](const std::string& id) { Unload(id); };
  const auto sizeOf = [this](const std::string& id) {
    return static_cast<float>(_catalogue.FindFile(_catalogue.FindResource(id)->FileId)->Size);
  };
  const auto load = [this](const std::string& id, const auto& part) { LoadAsync(id, part); };
  LoadTogether(ids, notifier, _notifiers, {load, unload, sizeOf, _generation});
}

Disposable ResourceManager::Load(const std::vector<std::string>& ids, std::function<void()> taken,
                                 std::function<void()> failed, std::function<void(float)> progress) {
  const auto notifier = _notifiers.GetNotifier();
  notifier->OnProgressChange(std::move(progress)).OnSuccess(std::move(taken)).OnFail(std::move(failed));
  return Hold(ids, notifier);
}

Disposable ResourceManager::Hold(const std::vector<std::string>& ids,
                                 const std::shared_ptr<Notifier>& notifier) {
  const Disposable holding = notifier->Hold([this, generation = std::weak_ptr(_generation), ids] {
    if (!generation.expired()) Unload(ids);
  });
  if (ids.size() == 1) {
    LoadAsync(ids.front(), notifier);
  } else {
    PreloadAsync(ids, notifier);
  }
  return holding;
}

void ResourceManager::Unload(const std::string& id) {
  if (const auto [bundle, asset] = FindAsset(id); asset != nullptr) _store.Release(*bundle, *asset);
}

void ResourceManager::Unload(const std::vector<std::string>& ids) {
  for (const std::string& id : Distinct(ids)) Unload(id);
}

const Value& ResourceManager::GetFromCacheOrFail(const std::string& id, const std::type_info& type) {
  const StoredAsset* asset = FindAsset(id).second;
  if (asset == nullptr) throw std::runtime_error(fmt::format("Resource with id \"{}\" was not cached!", id));
  if (asset->Asset.Type() == type) return asset->Asset;
  throw std::runtime_error(
      fmt::format("Resource with id \"{}\" was requested as \"{}\" but actual is \"{}\"!", id, TypeName(type),
                  TypeName(asset->Asset.Type())));
}

bool ResourceManager::Reset(bool clearDownloadCache) {
  Clear();
  _generation = std::make_shared<int>();
  _routines.RunCoroutine(Work(), _tag);
  return !clearDownloadCache || _downloads.Clear();
}

void ResourceManager::Clear() {
  _generation = nullptr;
  _routines.KillCoroutines(_tag);
  if (_initializing != nullptr) _initializing->Dispose();
  for (const auto& request : std::exchange(_requests, {})) request->Root->Dispose();
  _store.Clear();
}

}  // namespace kelpo
