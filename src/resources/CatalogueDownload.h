#pragma once

#include <cstddef>
#include <filesystem>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "catalogue/ResourceCatalogue.h"
#include "foundation/Coroutine.h"
#include "machine/Http.h"
#include "resources/Notifier.h"
#include "resources/ResourcesSystemConfig.h"

namespace kelpo {

// Downloads the catalogue of a server's resources for the ResourceManager, under whose name it also logs.
// Tries again if that fails.
class CatalogueDownload {
 public:
  // Saves the files of the catalogue in `folder`. The other parameters must outlive this object.
  CatalogueDownload(const ResourcesSystemConfig& config, IHttpClient& http, ResourceCatalogue& catalogue,
                    std::filesystem::path folder)
      : _config(config), _http(http), _catalogue(catalogue), _folder(std::move(folder)) {}

  // Reads it from `baseUrl`, a folder of the server. The notifier gets the progress and the result.
  Coroutine Run(std::string baseUrl, std::shared_ptr<Notifier> notifier);

 private:
  std::shared_ptr<HttpExchange> Fetch(const std::string& url);
  std::string Use(const HttpExchange& answer, const std::string& url);
  void Save(const std::vector<std::byte>& archive) const;

  const ResourcesSystemConfig& _config;
  IHttpClient& _http;
  ResourceCatalogue& _catalogue;
  const std::filesystem::path _folder;
};

}  // namespace kelpo
