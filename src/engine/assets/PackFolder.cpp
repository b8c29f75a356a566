#include "engine/assets/PackFolder.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "machine/Files.h"

namespace kelpo {

namespace {

void Collect(const std::filesystem::path& folder, const std::string& prefix, std::vector<ZipItem>& items) {
  for (const auto& entry : std::filesystem::directory_iterator(folder)) {
    const std::string name = prefix + entry.path().filename().string();
    if (entry.is_regular_file()) {
      items.push_back({name, ReadBytes(entry.path())});
    } else if (name.ends_with(".bank")) {
      items.push_back({name, PackFolder(entry.path())});
    } else if (entry.is_directory()) {
      Collect(entry.path(), name + "/", items);
    }
  }
}

}  // namespace

std::vector<ZipItem> ReadFolder(const std::filesystem::path& folder) {
  std::vector<ZipItem> items;
  Collect(folder, "", items);
  if (items.empty())
    throw std::runtime_error(fmt::format("There is nothing to pack in \"{}\".", folder.string()));
  std::ranges::sort(items, {}, &ZipItem::Name);
  return items;
}

std::vector<std::byte> PackFolder(const std::filesystem::path& folder) {
  return MakeZip(ReadFolder(folder), ZipPacking::Compressed);
}

}  // namespace kelpo
