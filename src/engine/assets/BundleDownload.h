#pragma once

#include <exception>
#include <memory>

#include "engine/assets/AssetLibrary.h"
#include "engine/assets/DownloadCache.h"
#include "machine/Http.h"
#include "machine/Id128.h"
#include "machine/Loading.h"

namespace kelpo {

// Opens a bundle from the cache, or downloads it if the cache has no intact copy.
class BundleDownload final : public Loading<std::shared_ptr<Bundle>> {
 public:
  struct Source {
    HttpRequest Request;
    Id128 Id;  // hash of its content; any other content is refused
    bool IsKept = true;
    bool IsKeptUnpacked = false;
  };

  // The library and the client must outlive the download.
  BundleDownload(AssetLibrary& library, IHttpClient& http, DownloadCache cache, Source source);

  bool IsDone() override;
  float Progress() const override;
  std::shared_ptr<Bundle> Result() override;

  // True if the network failed, so another try may succeed.
  bool IsNetworkError() const { return _exchange != nullptr && _exchange->IsNetworkError(); }

 private:
  void OpenDownloaded(std::string body);

  AssetLibrary& _library;
  IHttpClient& _http;
  DownloadCache _cache;
  Source _source;
  std::shared_ptr<HttpExchange> _exchange;                     // null while the bundle comes from the cache
  std::shared_ptr<Loading<std::shared_ptr<Bundle>>> _opening;  // null during the download
  std::shared_ptr<Bundle> _bundle;
  std::exception_ptr _error;
};

}  // namespace kelpo
