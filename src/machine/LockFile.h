#pragma once

#include <filesystem>
#include <memory>

namespace kelpo {

// Locks the file for this process until the result is destroyed, or the process ends in any way. Throws if
// another process has locked it. Both would keep its content in memory and overwrite each other's changes.
// Does nothing in a file system without locks.
std::shared_ptr<void> LockFile(const std::filesystem::path& file);

}  // namespace kelpo
