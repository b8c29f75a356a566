#pragma once

#include <cstddef>
#include <cstdint>
#include <map>
#include <span>
#include <string>
#include <unordered_map>
#include <vector>

#include "machine/MachineKind.h"
#include "protocol/Record.h"

namespace kelpo {

// One variant of a bundle, for one platform and language. All variants of a bundle have the same id.
struct PhysicalFile {
  std::int64_t FileId = 0;
  String Url;       // relative to the platform's folder, without the locale at its end
  String Platform;  // a folder's name
  String Locale;    // "default" or a language
  String Hash;      // Id128 of its content
  String Version;
  std::int64_t Size = 0;                    // bytes
  List<std::int64_t> Dependencies = Empty;  // ids of the bundles that its assets need

  bool IsUncompressed() const { return Url.starts_with("uncompressed"); }

  RECORD(PhysicalFile, "Core.Client.Plinth.ResourceSystem.Data", FileId, Url, Platform, Locale, Hash, Version,
         Size, Dependencies)
};

// Maps the id of an asset to its bundle.
struct LogicalFile {
  String ResourceId;
  String AssetName;  // in its bundle
  std::int64_t FileId = 0;

  RECORD(LogicalFile, "Core.Client.Plinth.ResourceSystem.Data", ResourceId, AssetName, FileId)
};

// What a server offers: data.zip, with "physical_files.json" and "logical_files.json" in it.
struct CatalogueFiles {
  static constexpr const char* Archive = "data.zip";
  static constexpr const char* Physical = "physical_files.json";
  static constexpr const char* Logical = "logical_files.json";
  static constexpr std::size_t MaxSize = 64U << 20;  // of the archive, and of what is in it

  List<PhysicalFile> PhysicalFiles = Empty;
  List<LogicalFile> LogicalFiles = Empty;

  static CatalogueFiles Read(std::vector<std::byte> archive);
  std::vector<std::byte> Write() const;
};

// Finds the bundle of an asset, in the variant for this device.
class ResourceCatalogue {
 public:
  // `systemLanguage` is what IMachine returns.
  ResourceCatalogue(MachineKind platform, const std::string& systemLanguage);

  static std::string FolderOf(MachineKind platform);

  // Replaces the files of an earlier call. Throws if the files don't fit together, and then changes nothing.
  void Initialize(const CatalogueFiles& files);

  // Null when there is none, or not for this device.
  const LogicalFile* FindResource(const std::string& resourceId) const;
  const PhysicalFile* FindFile(std::int64_t fileId) const;

  // Returns all bundles that are needed for an asset of this one, in levels: each level needs only those
  // before it, and the last one is the bundle itself. Throws if a bundle is missing for this device, or if
  // they need each other in a circle.
  std::vector<std::vector<PhysicalFile>> LevelsOf(std::int64_t fileId) const;

 private:
  std::string _platform, _locale;
  std::unordered_map<std::string, LogicalFile> _resources;
  std::map<std::int64_t, PhysicalFile> _files;  // the variants for this device
};

}  // namespace kelpo
