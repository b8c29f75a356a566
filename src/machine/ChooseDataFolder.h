#pragma once

#include <filesystem>

namespace kelpo {

// Returns the folder where a program keeps its data. That is the given one if it's new, empty or already the
// program's own (`isOwn`). Otherwise it's a subfolder, as other files could have the same names as the
// program's. Throws if the given one is a file.
std::filesystem::path ChooseDataFolder(const std::filesystem::path& given,
                                       bool (*isOwn)(const std::filesystem::path& folder));

}  // namespace kelpo
