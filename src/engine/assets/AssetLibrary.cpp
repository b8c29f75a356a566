#include "engine/assets/AssetLibrary.h"

#include <optional>

#include "machine/Files.h"

namespace kelpo {

namespace {

using BundlePointer = std::shared_ptr<Bundle>;

BundlePointer OpenInto(const std::shared_ptr<OpenBundles>& bundles, std::vector<std::byte> file,
                       std::string name) {
  const auto close = [released = bundles->Released, main = bundles->MainThread](Bundle* closed) {
    std::unique_ptr<Bundle> bundle(closed);
    const auto home = released.lock();
    if (home != nullptr && std::this_thread::get_id() != main) home->Enqueue(std::move(bundle));
  };
  const BundlePointer bundle(new Bundle(std::move(file), std::move(name), bundles), close);
  const std::lock_guard lock(bundles->Lock);
  std::erase_if(bundles->All, [](const std::weak_ptr<Bundle>& other) { return other.expired(); });
  bundles->All.push_back(bundle);
  return bundle;
}

// Some assets can only be made on the main thread: Result makes them there. By then, most of what they need
// has been loaded.
class AssetLoading final : public Loading<Value> {
 public:
  AssetLoading(std::shared_ptr<Loading<Value>> other, std::function<Value()> load)
      : _other(std::move(other)), _load(std::move(load)) {}

  bool IsDone() override { return _other->IsDone(); }
  float Progress() const override { return _other->Progress(); }
  Value Result() override {
    try {
      return _other->Result();
    } catch (const NeedsMainThread&) {
      return _load();
    }
  }

 private:
  std::shared_ptr<Loading<Value>> _other;
  std::function<Value()> _load;
};

}  // namespace

AssetLibrary::AssetLibrary(AssetTypes types, int threads) : _worker(threads) {
  _bundles->Types = std::move(types);
  _bundles->Released = _released;
}

BundlePointer AssetLibrary::Open(std::vector<std::byte> file, std::string name) {
  return OpenInto(_bundles, std::move(file), std::move(name));
}

std::shared_ptr<Loading<BundlePointer>> AssetLibrary::OpenAsync(const std::filesystem::path& file) {
  return OpenAsync([file] { return ReadBytes(file); }, file.filename().string());
}

std::shared_ptr<Loading<BundlePointer>> AssetLibrary::OpenAsync(std::function<std::vector<std::byte>()> read,
                                                                std::string name) {
  return LoadOn<BundlePointer>(_worker, [bundles = _bundles, read = std::move(read),
                                         name = std::move(name)](std::atomic<float>& progress) {
    std::vector<std::byte> bytes = read();
    progress = 0.9f;
    return OpenInto(bundles, std::move(bytes), name);
  });
}

std::shared_ptr<Loading<Value>> AssetLibrary::LoadAsync(BundlePointer bundle, std::string asset,
                                                        const std::type_info* type) {
  const auto load = [bundle = std::move(bundle), asset = std::move(asset), type] {
    return bundle->Load(type, asset);
  };
  return std::make_shared<AssetLoading>(
      LoadOn<Value>(_worker, [load](std::atomic<float>&) { return load(); }), load);
}

Value AssetLibrary::FindAsset(const std::type_info& type, std::string_view name) {
  while (_released->TryDequeue()) {  // destroys the bundles that other threads have released
  }
  const BundlePointer first = FirstOpen();
  return first == nullptr ? Value() : first->FindAsset(type, name);  // it searches the others, too
}

BundlePointer AssetLibrary::FirstOpen() const {
  const std::lock_guard lock(_bundles->Lock);
  for (const auto& bundle : _bundles->All) {
    if (auto open = bundle.lock()) return open;
  }
  return nullptr;
}

}  // namespace kelpo
