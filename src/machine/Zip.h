#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

struct zip;

namespace kelpo {

struct ZipEntry {
  std::string Name;
  std::uint64_t Size = 0;  // unpacked
};

// Reads a zip archive in memory. Errors name the archive. Thread-safe.
class ZipReader {
 public:
  ZipReader(std::vector<std::byte> archive, std::string name);

  const std::vector<ZipEntry>& Entries() const { return _entries; }  // files only, in the archive's order
  bool Has(const std::string& entry) const { return _indices.contains(entry); }

  std::vector<std::byte> Read(const std::string& entry) const;

 private:
  [[noreturn]] void Fail(std::string_view what) const;

  std::vector<std::byte> _archive;
  std::string _name;
  mutable std::mutex _lock;  // libzip reads one file at a time
  std::unique_ptr<zip, void (*)(zip*)> _zip;
  std::vector<ZipEntry> _entries;
  std::unordered_map<std::string, std::uint64_t> _indices;
};

struct ZipItem {
  std::string Name;
  std::vector<std::byte> Content;
};

enum class ZipPacking { Stored, Compressed };

std::vector<std::byte> MakeZip(const std::vector<ZipItem>& items, ZipPacking packing);

}  // namespace kelpo
