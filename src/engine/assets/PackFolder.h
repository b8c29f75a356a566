#pragma once

#include <cstddef>
#include <filesystem>
#include <vector>

#include "engine/machine/Zip.h"

namespace kelpo {

// The plain files of a folder, sorted by their names. A folder inside whose name ends in ".bank" is packed by
// itself and becomes one file.
std::vector<ZipItem> ReadFolder(const std::filesystem::path& folder);

// Makes the file of a bundle from a folder. Equal folders make equal files.
std::vector<std::byte> PackFolder(const std::filesystem::path& folder);

}  // namespace kelpo
