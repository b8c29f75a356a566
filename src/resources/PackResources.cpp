#include "resources/PackResources.h"

#include <fmt/format.h>

#include <map>
#include <nlohmann/json.hpp>
#include <regex>
#include <set>
#include <stdexcept>

#include "catalogue/ResourceCatalogue.h"
#include "engine/assets/AssetLibrary.h"
#include "engine/assets/EngineAssets.h"
#include "machine/Files.h"
#include "machine/Id128.h"
#include "protocol/Json.h"

namespace kelpo {

namespace {

using Json = nlohmann::ordered_json;
using Assets = std::map<std::string, std::vector<ZipItem>>;  // files by the asset's name

std::string NameOf(const std::string& file) { return file.substr(0, file.find('.')); }

Assets ByName(const std::vector<ZipItem>& files) {
  Assets assets;
  for (const ZipItem& file : files) assets[NameOf(file.Name)].push_back(file);
  return assets;
}

// Returns the bundle for an asset: the first one whose pattern matches. Assets that are needed together share
// a bundle.
std::string BundleOf(const std::string& asset) {
  static const std::pair<std::regex, const char*> Bundles[] = {
      {std::regex(".*_scenes_([0-9]+)(_.*)?"), "scenes_$1"},
      {std::regex("rigs_environment_.*"), "scenes_7"},
      {std::regex("rigs_hero_.*"), "heroes"},
      {std::regex("(rigs_enemies|sounds_zombies)_.*"), "zombies"},
      {std::regex("sounds_.*"), "sounds"},
      {std::regex(".*"), "base"},
  };
  for (const auto& [names, bundle] : Bundles) {
    std::smatch match;
    if (std::regex_match(asset, match, names)) return match.format(bundle);
  }
  return "base";
}

// Finds the assets that are named in the texts of a document. A sprite's name begins with that of its atlas
// and a slash.
void FindNames(const Json& json, const Assets& all, std::set<std::string>& found) {
  if (json.is_structured()) {
    for (const Json& part : json) FindNames(part, all, found);
  } else if (json.is_string()) {
    const auto& text = json.get_ref<const std::string&>();
    for (std::size_t end = text.size(); end != text.npos && end > 0; end = text.rfind('/', end - 1)) {
      if (all.contains(text.substr(0, end))) found.insert(text.substr(0, end));
    }
  }
}

std::set<std::string> NamedIn(const std::vector<ZipItem>& files, const Assets& all) {
  std::set<std::string> found;
  for (const ZipItem& file : files) {
    if (!file.Name.ends_with(".json")) continue;
    const std::string_view text(reinterpret_cast<const char*>(file.Content.data()), file.Content.size());
    try {
      CheckForDuplicates(text);
      FindNames(Json::parse(text), all, found);
    } catch (const std::exception& error) {
      throw std::runtime_error(fmt::format("\"{}\" is broken: {}", file.Name, error.what()));
    }
  }
  return found;
}

// Returns the file of each asset in a bundle, by the asset's id. If several files have the same name, the
// asset is the one with the longest ending, which uses the others.
std::map<std::string, std::string> MainAssets(const std::vector<std::byte>& bundle) {
  std::map<std::string, std::string> assets;
  for (const std::string& file : AssetLibrary(EngineAssetTypes()).Open(bundle, "a new bundle")->Assets()) {
    std::string& main = assets[NameOf(file)];
    if (file.size() > main.size()) main = file;
  }
  return assets;
}

void CheckForCycles(const CatalogueFiles& files) {
  ResourceCatalogue catalogue(MachineKind::Linux, "Unknown");
  catalogue.Initialize(files);
  std::string needs;
  for (const PhysicalFile& file : files.PhysicalFiles) {
    for (const std::int64_t id : file.Dependencies)
      needs += fmt::format("\n{} needs {}", file.Url, catalogue.FindFile(id)->Url);
  }
  for (const PhysicalFile& file : files.PhysicalFiles) {
    try {
      catalogue.LevelsOf(file.FileId);
    } catch (const std::exception& error) {
      throw std::runtime_error(fmt::format("The bundles are inconsistent: {}{}", error.what(), needs));
    }
  }
}

}  // namespace

std::vector<ZipItem> WithDependencies(std::vector<ZipItem> files, const std::vector<ZipItem>& others) {
  Assets left = ByName(others);
  for (std::vector<ZipItem> news = files; !news.empty();) {
    const std::set<std::string> named = NamedIn(news, left);
    news.clear();
    for (const std::string& name : named) {
      const auto found = left.extract(name);
      news.insert(news.end(), found.mapped().begin(), found.mapped().end());
    }
    files.insert(files.end(), news.begin(), news.end());
  }
  return files;
}

void PackResources(const std::vector<ZipItem>& files, const std::filesystem::path& target) {
  const Assets assets = ByName(files);
  std::map<std::string, std::vector<ZipItem>> bundles;
  for (const auto& [name, own] : assets) {
    std::vector<ZipItem>& bundle = bundles[BundleOf(name)];
    bundle.insert(bundle.end(), own.begin(), own.end());
  }
  const auto idOf = [&](const std::string& bundle) {
    return std::distance(bundles.begin(), bundles.find(bundle)) + 1;
  };

  const std::string platform = ResourceCatalogue::FolderOf(MachineKind::Linux);
  CatalogueFiles catalogue;
  for (const auto& [name, own] : bundles) {
    const std::vector<std::byte> content = MakeZip(own, ZipPacking::Compressed);
    WriteFile(target / platform / (name + ".default"), content);
    std::set<std::int64_t> needed;
    for (const std::string& asset : NamedIn(own, assets)) needed.insert(idOf(BundleOf(asset)));
    needed.erase(idOf(name));
    catalogue.PhysicalFiles.push_back({idOf(name),
                                       name,
                                       platform,
                                       "default",
                                       Id128::Of(content).ToString(),
                                       "1",
                                       std::ssize(content),
                                       {needed.begin(), needed.end()}});
    for (const auto& [id, asset] : MainAssets(content))
      catalogue.LogicalFiles.push_back({id, asset, idOf(name)});
  }
  CheckForCycles(catalogue);
  WriteFile(target / CatalogueFiles::Archive, catalogue.Write());
}

}  // namespace kelpo
