#pragma once

#include <cstddef>
#include <filesystem>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace kelpo {

// Reads a whole file. Errors name the file.
std::vector<std::byte> ReadBytes(const std::filesystem::path& path);
std::string ReadText(const std::filesystem::path& path);

// The users that may read a new file.
enum class FileAccess { Everybody, Owner };

// Replaces the whole file at once: a reader gets the old content or the new one, never a part, even after a
// power failure. Creates missing folders.
void WriteFile(const std::filesystem::path& path, std::span<const std::byte> content,
               FileAccess access = FileAccess::Everybody);
void WriteFile(const std::filesystem::path& path, std::string_view content,
               FileAccess access = FileAccess::Everybody);

// Returns the path of an untrusted name inside the folder. Throws if the name leads out of it.
std::filesystem::path ResolveInside(const std::filesystem::path& folder, std::string_view name);

}  // namespace kelpo
