#pragma once

#include <cstddef>
#include <filesystem>
#include <optional>
#include <vector>

#include "machine/Id128.h"

namespace kelpo {

// Keeps downloaded bundles in a folder, each by the hash of its content, until nobody has used them for a
// month. Thread-safe.
class DownloadCache {
 public:
  explicit DownloadCache(std::filesystem::path folder) : _folder(std::move(folder)) {}

  std::optional<std::filesystem::path> Find(const Id128& id) const;

  // A bundle that is kept unpacked takes more room and opens faster.
  void Store(const Id128& id, const std::vector<std::byte>& bundle, bool isUnpacked) const;

  bool Clear() const;  // false when something couldn't be removed

 private:
  void RemoveUnused() const;
  template <typename TCondition>
  bool RemoveIf(TCondition condition) const;
  std::filesystem::path PathOf(const Id128& id) const { return _folder / (id.ToString() + ".bundle"); }

  std::filesystem::path _folder;
};

}  // namespace kelpo
