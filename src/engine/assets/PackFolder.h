#pragma once

#include <cstddef>
#include <filesystem>
#include <vector>

namespace kelpo {

// Makes the file of a bundle from a folder of plain files. A folder inside whose name ends in ".bank" is
// packed by itself first. Equal folders make equal files.
std::vector<std::byte> PackFolder(const std::filesystem::path& folder);

}  // namespace kelpo
