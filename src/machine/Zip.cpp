#include "machine/Zip.h"

#include <fmt/format.h>
#include <zip.h>

#include <algorithm>
#include <stdexcept>
#include <string_view>
#include <utility>

namespace kelpo {

namespace {

// Limits that no valid entry exceeds: deflate shrinks data to a thousandth at best.
constexpr std::uint64_t MaxEntrySize = 1ULL << 30;
constexpr std::uint64_t MaxRatio = 1032;

// Compressing such a file again costs time and gains nothing.
bool IsAlreadyCompressed(const std::string& name) {
  static constexpr std::string_view Endings[] = {".png", ".jpg", ".ogg", ".bank"};
  return std::ranges::any_of(Endings, [&name](std::string_view ending) { return name.ends_with(ending); });
}

}  // namespace

ZipReader::ZipReader(std::vector<std::byte> archive, std::string name)
    : _archive(std::move(archive)), _name(std::move(name)), _zip(nullptr, zip_discard) {
  if (_archive.empty()) Fail("it is empty");
  zip_error_t error;
  zip_error_init(&error);
  zip_source_t* source = zip_source_buffer_create(_archive.data(), _archive.size(), 0, &error);
  _zip.reset(zip_open_from_source(source, ZIP_RDONLY | ZIP_CHECKCONS, &error));
  if (_zip == nullptr) {
    const std::string reason = zip_error_strerror(&error);
    zip_error_fini(&error);
    zip_source_free(source);
    Fail(reason);
  }

  for (zip_int64_t i = 0; i < zip_get_num_entries(_zip.get(), 0); ++i) {
    zip_stat_t stat;
    const zip_uint64_t index = static_cast<zip_uint64_t>(i);
    if (zip_stat_index(_zip.get(), index, ZIP_FL_ENC_GUESS, &stat) != 0) Fail(zip_strerror(_zip.get()));

    const std::string entry = stat.name;
    if (entry.ends_with('/')) continue;  // a folder
    if (stat.size > MaxEntrySize || stat.size > (stat.comp_size + 1) * MaxRatio) {
      Fail(fmt::format("\"{}\" has an impossible size", entry));
    }
    if (!_indices.emplace(entry, index).second) Fail(fmt::format("\"{}\" is in it twice", entry));
    _entries.push_back({entry, stat.size});
  }
}

std::vector<std::byte> ZipReader::Read(const std::string& entry) const {
  const auto index = _indices.find(entry);
  if (index == _indices.end()) Fail(fmt::format("there is no \"{}\" in it", entry));

  const std::lock_guard lock(_lock);
  zip_stat_t stat;
  zip_stat_index(_zip.get(), index->second, 0, &stat);
  std::vector<std::byte> content(stat.size);

  zip_file_t* file = zip_fopen_index(_zip.get(), index->second, 0);
  if (file == nullptr) Fail(zip_strerror(_zip.get()));
  const zip_int64_t read = zip_fread(file, content.data(), content.size());
  std::byte rest;
  // Reading past the end makes the library compare the checksum.
  const bool isWhole = std::cmp_equal(read, content.size()) && zip_fread(file, &rest, 1) == 0;
  if (zip_fclose(file) != 0 || !isWhole) Fail(fmt::format("\"{}\" is broken", entry));
  return content;
}

void ZipReader::Fail(std::string_view what) const {
  throw std::runtime_error(fmt::format("The archive \"{}\" can't be read: {}.", _name, what));
}

std::vector<std::byte> MakeZip(const std::vector<ZipItem>& items, ZipPacking packing) {
  zip_error_t error;
  zip_error_init(&error);
  zip_source_t* memory = zip_source_buffer_create(nullptr, 0, 0, &error);
  zip_source_keep(memory);  // it has to outlive the archive: the result lies in it
  const std::unique_ptr<zip_source_t, void (*)(zip_source_t*)> keeper(memory, zip_source_free);
  std::unique_ptr<zip, void (*)(zip*)> archive(zip_open_from_source(memory, ZIP_TRUNCATE, &error),
                                               zip_discard);

  const auto check = [&](bool isFine) {
    if (!isFine)
      throw std::runtime_error(fmt::format("The archive can't be made: {}.", zip_strerror(archive.get())));
  };
  for (const ZipItem& item : items) {
    zip_source_t* content = zip_source_buffer(archive.get(), item.Content.data(), item.Content.size(), 0);
    const zip_int64_t added = zip_file_add(archive.get(), item.Name.c_str(), content, ZIP_FL_ENC_UTF_8);
    if (added < 0) zip_source_free(content);
    check(added >= 0);

    const auto index = static_cast<zip_uint64_t>(added);
    const bool isStored = packing == ZipPacking::Stored || IsAlreadyCompressed(item.Name);
    check(zip_set_file_compression(archive.get(), index, isStored ? ZIP_CM_STORE : ZIP_CM_DEFLATE, 0) == 0);
    // Equal content makes equal archives: always 1980-01-01, 0:00.
    check(zip_file_set_dostime(archive.get(), index, 0, 0x21, 0) == 0);
  }
  check(zip_close(archive.get()) == 0);
  archive.release();

  zip_stat_t stat;
  zip_stat_init(&stat);
  zip_source_stat(memory, &stat);
  std::vector<std::byte> result(stat.size);
  zip_source_open(memory);
  zip_source_read(memory, result.data(), result.size());
  zip_source_close(memory);
  return result;
}

}  // namespace kelpo
