#include "engine/assets/BundleDownload.h"

#include <span>
#include <stdexcept>
#include <utility>

#include "foundation/LogManager.h"

namespace kelpo {

BundleDownload::BundleDownload(AssetLibrary& library, IHttpClient& http, DownloadCache cache, Source source)
    : _library(library), _http(http), _cache(std::move(cache)), _source(std::move(source)) {
  const auto kept = _source.Id ? _cache.Find(*_source.Id) : std::nullopt;
  if (kept) {
    _opening = _library.OpenAsync(*kept);
  } else {
    _exchange = _http.Send(_source.Request);
  }
}

bool BundleDownload::IsDone() {
  if (_bundle != nullptr || _error != nullptr) return true;
  if (_opening == nullptr) {
    if (!_exchange->IsDone()) return false;
    if (!_exchange->Error.empty()) {
      _error = std::make_exception_ptr(std::runtime_error(_exchange->Error));
      return true;
    }
    Take(std::exchange(_exchange->Body, {}));
  }
  if (!_opening->IsDone()) return false;
  try {
    _bundle = _opening->Result();
  } catch (...) {
    if (_exchange != nullptr) {
      _error = std::current_exception();
      return true;
    }
    _exchange = _http.Send(_source.Request);
    _opening = nullptr;
    return false;
  }
  return true;
}

void BundleDownload::Take(std::string body) {
  _opening = _library.OpenAsync(
      [body = std::move(body), cache = _cache, id = _source.Id, isUnpacked = _source.IsKeptUnpacked] {
        const auto bytes = std::as_bytes(std::span(body));
        std::vector<std::byte> file(bytes.begin(), bytes.end());
        try {
          if (id) cache.Store(*id, file, isUnpacked);
        } catch (const std::exception& error) {
          Warn(LogOf<BundleDownload>(), "A bundle can't be kept and will be downloaded again.", error);
        }
        return file;
      },
      _source.Request.Url);
}

float BundleDownload::Progress() const {
  return _exchange != nullptr ? _exchange->Progress : _opening->Progress();
}

std::shared_ptr<Bundle> BundleDownload::Result() {
  if (_error != nullptr) std::rethrow_exception(_error);
  return _bundle;
}

}  // namespace kelpo
