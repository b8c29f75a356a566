#pragma once

#include <filesystem>

namespace kelpo {

struct DefinitionsDto;

// Reads definitions from JSON files. Each member of DefinitionsDto has a file in the folder, or a subfolder
// with one file per item, which are read in the order of their names. Throws an error that names the file if
// anything is missing, unknown or of the wrong type.
DefinitionsDto ReadDefinitionsFolder(const std::filesystem::path& folder);

}  // namespace kelpo
