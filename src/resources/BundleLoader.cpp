#include "resources/BundleLoader.h"

#include <stdexcept>
#include <utility>

#include "machine/Files.h"

namespace kelpo {

BundleLoader::BundleLoader(const BundleOrigin& origin, PhysicalFile file)
    : _origin(origin), _file(std::move(file)) {
  Begin();
}

void BundleLoader::Begin() {
  ++_tries;
  const Id128 id = Id128::Parse(_file.Hash).value();
  HttpRequest request{.Url = FullUrl(), .MaxSize = static_cast<std::size_t>(_file.Size)};
  switch (_origin.Config.Mode) {
    case ResourceSystemMode::Local:
      _loading = _origin.Library.OpenAsync(request.Url);
      return;
    case ResourceSystemMode::ContentDeliveryNetwork:
      request.Headers = {{"version", _file.Version}, {"platform", _file.Platform}, {"locale", _file.Locale}};
      [[fallthrough]];
    case ResourceSystemMode::Remote: {
      const auto download = std::make_shared<BundleDownload>(
          _origin.Library, _origin.Http, _origin.Cache,
          BundleDownload::Source{std::move(request), id, !_origin.Config.IgnoreCache,
                                 _file.IsUncompressed()});
      _download = download.get();
      _loading = download;
      return;
    }
    case ResourceSystemMode::None:
      break;
  }
  throw std::out_of_range("ResourceSystemMode::None can't load bundles");
}

std::string BundleLoader::FullUrl() const {
  if (_origin.Config.Mode == ResourceSystemMode::ContentDeliveryNetwork)
    return _origin.BaseUrl + "/" + _file.Url;
  return _origin.BaseUrl + "/" + _file.Platform + "/" + _file.Url + "." + _file.Locale;
}

bool BundleLoader::IsDone() {
  while (_loading->IsDone()) {
    const bool isLost = _download != nullptr && _download->IsNetworkError();
    if (!isLost || _tries > _origin.Config.RetryCount) return true;
    Begin();
  }
  return false;
}

}  // namespace kelpo
