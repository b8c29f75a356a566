#pragma once

#include <filesystem>

namespace kelpo {

// Where a program keeps its data when it's given a folder. That is this folder, if it's new, empty or the
// program's own; among other files it's one in there, as any of them may have a name that the program uses.
std::filesystem::path OwnFolder(const std::filesystem::path& given,
                                bool (*isOwn)(const std::filesystem::path& folder));

}  // namespace kelpo
