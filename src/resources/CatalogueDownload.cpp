#include "resources/CatalogueDownload.h"

#include <fmt/format.h>

#include <span>

#include "foundation/LogManager.h"
#include "machine/Files.h"
#include "machine/Zip.h"
#include "resources/ResourceManager.h"

namespace kelpo {

// A failed try is logged as a warning, the last one as an error.
Coroutine CatalogueDownload::Run(std::string baseUrl, std::shared_ptr<Notifier> notifier) {
  ILogger& log = LogOf<ResourceManager>();
  Info(log, "Loading resource data facade...");
  const std::string url = baseUrl + "/" + CatalogueFiles::Archive;
  for (int tries = 1; tries <= _config.RetryCount; ++tries) {
    const auto answer = Fetch(url);
    while (!answer->IsDone()) {
      notifier->ProgressChanged(answer->Progress * 0.7f);
      co_yield 0.0f;
    }
    const std::string failure = Use(*answer, url);
    if (failure.empty()) {
      notifier->ProgressChanged(0.9f);
      notifier->EmptySuccess();
      co_return;
    }
    tries < _config.RetryCount ? Warn(log, failure) : Error(log, failure);
  }
  notifier->Fail();
}

std::shared_ptr<HttpExchange> CatalogueDownload::Fetch(const std::string& url) {
  struct Answer final : HttpExchange {
    bool IsDone() override { return true; }
  };
  const auto answer = std::make_shared<Answer>();
  try {
    if (_config.Mode != ResourceSystemMode::Local)
      return _http.Send({.Url = url, .MaxSize = CatalogueFiles::MaxSize});
    answer->Body = ReadText(url);
  } catch (const std::exception& error) {
    answer->Error = error.what();
  }
  return answer;
}

// Returns why it can't be used; empty on success.
std::string CatalogueDownload::Use(const HttpExchange& answer, const std::string& url) {
  if (!answer.Error.empty())
    return fmt::format("Network error while downloading from: {}\nerror:{}", url, answer.Error);
  try {
    const auto bytes = std::as_bytes(std::span(answer.Body));
    const std::vector<std::byte> archive(bytes.begin(), bytes.end());
    _catalogue.Initialize(CatalogueFiles::Read(archive));
    Save(archive);
    return "";
  } catch (const std::exception& error) {
    return fmt::format("Unable to initialize data facade: {}", error.what());
  }
}

// Saves the catalogue for troubleshooting; the game itself downloads it at each start. Other files in the
// archive are ignored, as a server mustn't choose file names in the player's folder.
void CatalogueDownload::Save(const std::vector<std::byte>& archive) const {
  try {
    const ZipReader files(archive, CatalogueFiles::Archive);
    for (const char* file : {CatalogueFiles::Physical, CatalogueFiles::Logical})
      WriteFile(_folder / file, files.Read(file));
  } catch (const std::exception& error) {
    Warn(LogOf<ResourceManager>(), "The catalogue can't be saved.", error);
  }
}

}  // namespace kelpo
