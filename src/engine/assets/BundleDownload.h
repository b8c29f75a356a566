#pragma once

#include <exception>
#include <memory>
#include <optional>

#include "engine/assets/AssetLibrary.h"
#include "engine/assets/DownloadCache.h"
#include "engine/machine/Http.h"
#include "engine/machine/Id128.h"
#include "engine/machine/Loading.h"

namespace kelpo {

// Opens a bundle from the cache, or downloads it there first. A broken file in the cache is downloaded
// again.
class BundleDownload final : public Loading<std::shared_ptr<Bundle>> {
 public:
  struct Source {
    HttpRequest Request;
    std::optional<Id128> Id;  // of its content; without it nothing is taken from the cache or kept there
    bool IsKeptUnpacked = false;
  };

  // The first two must outlive it.
  BundleDownload(AssetLibrary& library, IHttpClient& http, DownloadCache cache, Source source);

  bool IsDone() override;
  float Progress() const override;
  std::shared_ptr<Bundle> Result() override;

  // The server refused: there is no use in another try.
  bool IsHttpError() const { return _exchange != nullptr && _exchange->IsHttpError(); }

 private:
  void Take(std::string body);

  AssetLibrary& _library;
  IHttpClient& _http;
  DownloadCache _cache;
  Source _source;
  std::shared_ptr<HttpExchange> _exchange;                     // none while it comes from the cache
  std::shared_ptr<Loading<std::shared_ptr<Bundle>>> _opening;  // none while it's downloaded
  std::shared_ptr<Bundle> _bundle;
  std::exception_ptr _error;
};

}  // namespace kelpo
