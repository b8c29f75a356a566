#include "engine/assets/DownloadCache.h"

#include "engine/machine/Files.h"
#include "engine/machine/Zip.h"

namespace kelpo {

std::optional<std::filesystem::path> DownloadCache::Find(const Id128& id) const {
  const std::filesystem::path path = PathOf(id);
  std::error_code ignored;
  if (!std::filesystem::exists(path, ignored)) return std::nullopt;
  return path;
}

void DownloadCache::Store(const Id128& id, const std::vector<std::byte>& bundle, bool isUnpacked) const {
  const ZipReader zip(bundle, id.ToString());  // throws if the bundle is broken
  if (!isUnpacked) {
    WriteFile(PathOf(id), bundle);
    return;
  }
  std::vector<ZipItem> items;
  for (const ZipEntry& entry : zip.Entries()) items.push_back({entry.Name, zip.Read(entry.Name)});
  WriteFile(PathOf(id), MakeZip(items, ZipPacking::Stored));
}

// Removes only the bundles: other files in the folder may belong to somebody else.
bool DownloadCache::Clear() const {
  std::error_code error;
  if (!std::filesystem::exists(_folder, error)) return !error;
  std::filesystem::directory_iterator file(_folder, error);
  for (; !error && file != std::filesystem::directory_iterator(); file.increment(error)) {
    const auto id = Id128::Parse(file->path().stem().string());
    if (id && file->path() == PathOf(*id)) std::filesystem::remove(file->path(), error);
    if (error) return false;
  }
  return !error;
}

}  // namespace kelpo
