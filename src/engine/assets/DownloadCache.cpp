#include "engine/assets/DownloadCache.h"

#include <chrono>

#include "machine/Files.h"
#include "machine/Zip.h"

namespace kelpo {
namespace {

constexpr std::chrono::days MaxUnused{30};

}  // namespace

std::optional<std::filesystem::path> DownloadCache::Find(const Id128& id) const {
  const std::filesystem::path path = PathOf(id);
  std::error_code ignored;
  if (!std::filesystem::exists(path, ignored)) return std::nullopt;
  last_write_time(path, std::filesystem::file_time_type::clock::now(), ignored);  // see RemoveUnused
  return path;
}

void DownloadCache::Store(const Id128& id, const std::vector<std::byte>& bundle, bool isUnpacked) const {
  const ZipReader zip(bundle, id.ToString());  // throws if the bundle is broken
  RemoveUnused();
  if (!isUnpacked) {
    WriteFile(PathOf(id), bundle);
    return;
  }
  std::vector<ZipItem> items;
  for (const ZipEntry& entry : zip.Entries()) items.push_back({entry.Name, zip.Read(entry.Name)});
  WriteFile(PathOf(id), MakeZip(items, ZipPacking::Stored));
}

bool DownloadCache::Clear() const {
  return RemoveIf([](const std::filesystem::path&) { return true; });
}

// Each version of the game and each server can have bundles of its own, so the folder would grow for ever.
void DownloadCache::RemoveUnused() const {
  const auto oldest = std::filesystem::file_time_type::clock::now() - MaxUnused;
  RemoveIf([oldest](const std::filesystem::path& bundle) {
    std::error_code error;
    const auto lastUse = last_write_time(bundle, error);
    return !error && lastUse < oldest;
  });
}

// Removes only bundles: other files in the folder may belong to somebody else.
template <typename TCondition>
bool DownloadCache::RemoveIf(TCondition condition) const {
  std::error_code error;
  if (!std::filesystem::exists(_folder, error)) return !error;
  std::filesystem::directory_iterator file(_folder, error);
  for (; !error && file != std::filesystem::directory_iterator(); file.increment(error)) {
    const auto id = Id128::Parse(file->path().stem().string());
    if (id && file->path() == PathOf(*id) && condition(file->path()))
      std::filesystem::remove(file->path(), error);
    if (error) return false;
  }
  return !error;
}

}  // namespace kelpo
