#pragma once

#include <cstddef>
#include <filesystem>
#include <vector>

#include "machine/Zip.h"

namespace kelpo {

// Returns all files in a folder and its subfolders, sorted by name. A subfolder whose name ends in ".bank" is
// packed and becomes one file.
std::vector<ZipItem> ReadFolder(const std::filesystem::path& folder);

// Packs a folder into a bundle file. Equal folders give equal files.
std::vector<std::byte> PackFolder(const std::filesystem::path& folder);

}  // namespace kelpo
