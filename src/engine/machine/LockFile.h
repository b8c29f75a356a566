#pragma once

#include <filesystem>
#include <memory>

namespace kelpo {

// Locks the file for this process until the result is destroyed, or the process ends in any way. Throws if
// another process has it: both keep its content in memory, and would overwrite each other's changes.
std::shared_ptr<void> LockFile(const std::filesystem::path& file);

}  // namespace kelpo
