#pragma once

#include <filesystem>

namespace kelpo {

struct DefinitionsDto;

// Reads definitions that stand as JSON in a folder: a file for each member of the record, or a folder with a
// file for each item, in the order of their names. Anything that is missing, misspelt or of the wrong type is
// an error that names the file.
DefinitionsDto ReadDefinitionsFolder(const std::filesystem::path& folder);

}  // namespace kelpo
