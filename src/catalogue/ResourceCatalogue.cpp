#include "catalogue/ResourceCatalogue.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <cctype>
#include <set>
#include <stdexcept>
#include <utility>

#include "machine/Files.h"
#include "machine/Id128.h"
#include "machine/Zip.h"
#include "protocol/Json.h"

namespace kelpo {

namespace {

constexpr const char* DefaultLocale = "default";

std::string Lower(std::string text) {
  std::ranges::transform(text, text.begin(), [](unsigned char letter) { return std::tolower(letter); });
  return text;
}

template <typename T>
List<T> ReadList(const ZipReader& zip, const char* name) {
  const std::vector<std::byte> text = zip.Read(name);
  return FromJson<List<T>>({reinterpret_cast<const char*>(text.data()), text.size()});
}

template <typename T>
ZipItem WriteList(const char* name, const List<T>& files) {
  const std::string text = ToJson(files);
  const auto bytes = std::as_bytes(std::span(text));
  return {name, {bytes.begin(), bytes.end()}};
}

// Checks what the server says about a file: the parts of its address and path, its size and its hash.
void Check(const PhysicalFile& file) {
  for (const String* name : {&file.Url, &file.Platform, &file.Locale}) ResolveInside({}, *name);
  if (!Id128::Parse(file.Hash) || file.Size <= 0)
    throw std::runtime_error(fmt::format("File with Id: {} has no hash or size", file.FileId));
}

std::vector<std::int64_t> Sorted(std::vector<std::int64_t> ids) {
  std::ranges::sort(ids);
  return ids;
}

// All variants of a bundle must have the same dependencies.
void CheckVariants(const std::vector<const PhysicalFile*>& variants) {
  const std::int64_t id = variants.front()->FileId;
  const auto first = std::ranges::find_if(
      variants, [](const PhysicalFile* file) { return Lower(file->Locale) == DefaultLocale; });
  if (first == variants.end())
    throw std::runtime_error(fmt::format("File with Id: {} doesn't have {} locale", id, DefaultLocale));
  const auto wanted = Sorted((*first)->Dependencies);
  for (const PhysicalFile* file : variants) {
    const auto own = Sorted(file->Dependencies);
    if (own == wanted) continue;
    throw std::runtime_error(fmt::format(
        "File \"{}\" for locale \"{}\" has different depends compared to {} local.\r\n{}: {}{}: {}", id,
        file->Locale, DefaultLocale, DefaultLocale, fmt::join(wanted, ","), file->Locale,
        fmt::join(own, ",")));
  }
}

}  // namespace

CatalogueFiles CatalogueFiles::Read(std::vector<std::byte> archive) {
  const ZipReader zip(std::move(archive), Archive);
  std::uint64_t size = 0;
  for (const ZipEntry& entry : zip.Entries()) size += entry.Size;
  if (size > MaxSize) throw std::runtime_error("The unpacked catalogue is too large");
  return {ReadList<PhysicalFile>(zip, Physical), ReadList<LogicalFile>(zip, Logical)};
}

std::vector<std::byte> CatalogueFiles::Write() const {
  return MakeZip({WriteList(Physical, PhysicalFiles), WriteList(Logical, LogicalFiles)},
                 ZipPacking::Compressed);
}

ResourceCatalogue::ResourceCatalogue(MachineKind platform, const std::string& systemLanguage)
    : _platform(FolderOf(platform)),
      _locale(systemLanguage == "Unknown" ? DefaultLocale : Lower(systemLanguage)) {}

std::string ResourceCatalogue::FolderOf(MachineKind platform) {
  switch (platform) {
    case MachineKind::MacOs:
      return "standaloneosx";
    case MachineKind::Windows:
      return "standalonewindows";
    case MachineKind::IPhone:
      return "ios";
    case MachineKind::Android:
      return "android";
    case MachineKind::Linux:
      return "standalonelinux";
    case MachineKind::WebGl:
      return "webgl";
  }
  throw std::out_of_range("platform");
}

void ResourceCatalogue::Initialize(const CatalogueFiles& files) {
  std::map<std::int64_t, std::vector<const PhysicalFile*>> variants;
  std::set<std::tuple<std::int64_t, std::string, std::string>> known;
  for (const PhysicalFile& file : files.PhysicalFiles) {
    Check(file);
    variants[file.FileId].push_back(&file);
    if (!known.emplace(file.FileId, file.Platform, file.Locale).second)
      throw std::runtime_error(fmt::format("File with Id: {} is listed twice", file.FileId));
  }

  std::map<std::int64_t, PhysicalFile> own;
  for (const auto& [id, all] : variants) {
    CheckVariants(all);
    for (const std::int64_t needed : all.front()->Dependencies) {
      if (!variants.contains(needed))
        throw std::runtime_error(fmt::format("File with Id: {} needs {}, which is missing", id, needed));
    }
    for (const std::string& locale : {std::string(DefaultLocale), _locale}) {
      const auto found = std::ranges::find_if(all, [&](const PhysicalFile* file) {
        return file->Platform == _platform && file->Locale == locale;
      });
      if (found != all.end()) own[id] = **found;
    }
  }

  std::unordered_map<std::string, LogicalFile> resources;
  for (const LogicalFile& file : files.LogicalFiles) {
    if (!resources.emplace(file.ResourceId, file).second)
      throw std::runtime_error(fmt::format("Resource \"{}\" is listed twice", file.ResourceId));
  }
  _resources = std::move(resources);
  _files = std::move(own);
}

const LogicalFile* ResourceCatalogue::FindResource(const std::string& resourceId) const {
  const auto found = _resources.find(resourceId);
  return found != _resources.end() && _files.contains(found->second.FileId) ? &found->second : nullptr;
}

const PhysicalFile* ResourceCatalogue::FindFile(std::int64_t fileId) const {
  const auto found = _files.find(fileId);
  return found != _files.end() ? &found->second : nullptr;
}

std::vector<std::vector<PhysicalFile>> ResourceCatalogue::LevelsOf(std::int64_t fileId) const {
  std::map<std::int64_t, std::size_t> lacks;  // how many of its dependencies aren't in a level yet
  std::map<std::int64_t, std::vector<std::int64_t>> neededBy;
  for (std::vector<std::int64_t> found{fileId}; !found.empty();) {
    const std::int64_t id = found.back();
    found.pop_back();
    const PhysicalFile* file = FindFile(id);
    if (file == nullptr)
      throw std::runtime_error(fmt::format("File {} isn't available for this device.", id));
    if (!lacks.emplace(id, file->Dependencies.size()).second) continue;
    for (const std::int64_t needed : file->Dependencies) {
      neededBy[needed].push_back(id);
      found.push_back(needed);
    }
  }

  std::vector<std::vector<PhysicalFile>> levels;
  std::vector<std::int64_t> ready;
  for (const auto& [id, count] : lacks) {
    if (count == 0) ready.push_back(id);
  }
  while (!ready.empty()) {
    levels.emplace_back();
    for (const std::int64_t id : std::exchange(ready, {})) {
      levels.back().push_back(*FindFile(id));
      for (const std::int64_t user : neededBy[id]) {
        if (--lacks[user] == 0) ready.push_back(user);
      }
    }
  }
  if (lacks[fileId] > 0) throw std::runtime_error("The bundles need each other in a circle.");
  return levels;
}

}  // namespace kelpo
