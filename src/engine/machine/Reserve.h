#pragma once

#include <filesystem>
#include <memory>

namespace kelpo {

// Keeps the file for this process until the result ends, also if it is killed. An error when another one has
// it: both know by heart what is in there, and would undo each other's changes.
std::shared_ptr<void> Reserve(const std::filesystem::path& file);

}  // namespace kelpo
