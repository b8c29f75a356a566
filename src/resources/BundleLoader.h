#pragma once

#include <memory>
#include <string>

#include "catalogue/ResourceCatalogue.h"
#include "engine/assets/AssetLibrary.h"
#include "engine/assets/BundleDownload.h"
#include "resources/ResourcesSystemConfig.h"

namespace kelpo {

// What is needed to open bundles.
struct BundleOrigin {
  ResourcesSystemConfig Config;
  AssetLibrary& Library;
  IHttpClient& Http;
  DownloadCache Cache;
  std::string BaseUrl = {};  // including the server's folder
};

// Opens one bundle of the catalogue. It tries again if the network fails, but not if the server refuses the
// file or sends other content, as that would happen again.
class BundleLoader final : public Loading<std::shared_ptr<Bundle>> {
 public:
  BundleLoader(const BundleOrigin& origin, PhysicalFile file);  // the origin must outlive it

  const PhysicalFile& File() const { return _file; }

  bool IsDone() override;
  float Progress() const override { return _loading->Progress(); }
  std::shared_ptr<Bundle> Result() override { return _loading->Result(); }

 private:
  void Begin();
  std::string FullUrl() const;

  const BundleOrigin& _origin;
  PhysicalFile _file;
  int _tries = 0;
  std::shared_ptr<Loading<std::shared_ptr<Bundle>>> _loading;
  const BundleDownload* _download = nullptr;  // the same object as _loading; null for a file on this machine
};

}  // namespace kelpo
