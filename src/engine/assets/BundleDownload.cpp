#include "engine/assets/BundleDownload.h"

#include <span>
#include <stdexcept>
#include <utility>

#include "foundation/LogManager.h"
#include "machine/Files.h"

namespace kelpo {

namespace {

void Check(std::span<const std::byte> file, const Id128& id) {
  if (Id128::Of(file) != id) throw std::runtime_error("The content doesn't match its hash.");
}

}  // namespace

BundleDownload::BundleDownload(AssetLibrary& library, IHttpClient& http, DownloadCache cache, Source source)
    : _library(library), _http(http), _cache(std::move(cache)), _source(std::move(source)) {
  const auto kept = _source.IsKept ? _cache.Find(_source.Id) : std::nullopt;
  if (kept) {
    const auto read = [path = *kept, source = _source] {
      std::vector<std::byte> file = ReadBytes(path);
      if (!source.IsKeptUnpacked) Check(file, source.Id);
      return file;
    };
    _opening = _library.OpenAsync(read, _source.Request.Url);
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
    OpenDownloaded(std::exchange(_exchange->Body, {}));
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

void BundleDownload::OpenDownloaded(std::string body) {
  _opening = _library.OpenAsync(
      [body = std::move(body), cache = _cache, source = _source] {
        const auto bytes = std::as_bytes(std::span(body));
        Check(bytes, source.Id);
        std::vector<std::byte> file(bytes.begin(), bytes.end());
        try {
          if (source.IsKept) cache.Store(source.Id, file, source.IsKeptUnpacked);
        } catch (const std::exception& error) {
          Warn(LogOf<BundleDownload>(), "A bundle can't be saved. It will be downloaded again.", error);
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
