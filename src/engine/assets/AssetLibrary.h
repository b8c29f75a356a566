#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/assets/AssetTypes.h"
#include "engine/assets/Bundle.h"
#include "machine/Loading.h"
#include "machine/Worker.h"

namespace kelpo {

// Opens bundles and finds assets in all open ones. A bundle stays open as long as a std::shared_ptr to it
// exists. For the main thread only; the Async functions do their work on other threads.
class AssetLibrary final : public IAssetSource {
 public:
  // Most of the threads' work is to decode pictures. Without threads, Async functions load at once.
  explicit AssetLibrary(AssetTypes types, int threads = 4);

  std::shared_ptr<Bundle> Open(std::vector<std::byte> file, std::string name);
  std::shared_ptr<Loading<std::shared_ptr<Bundle>>> OpenAsync(const std::filesystem::path& file);
  std::shared_ptr<Loading<std::shared_ptr<Bundle>>> OpenAsync(std::function<std::vector<std::byte>()> read,
                                                              std::string name);

  // The result holds a std::shared_ptr of the asset's type. Without a type, loads the first of that name.
  std::shared_ptr<Loading<Value>> LoadAsync(std::shared_ptr<Bundle> bundle, std::string asset,
                                            const std::type_info* type = nullptr);

  // In the bundle that was opened first, if several have it.
  Value FindAsset(const std::type_info& type, std::string_view name) override;

 private:
  std::shared_ptr<Bundle> FirstOpen() const;  // null when there is none

  const std::shared_ptr<OpenBundles> _bundles = std::make_shared<OpenBundles>();
  const std::shared_ptr<ReleasedBundles> _released = std::make_shared<ReleasedBundles>();
  Worker _worker;
};

}  // namespace kelpo
