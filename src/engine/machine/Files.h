#pragma once

#include <cstddef>
#include <filesystem>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace kelpo {

// Whole files. Every error names the file.
std::vector<std::byte> ReadBytes(const std::filesystem::path& path);
std::string ReadText(const std::filesystem::path& path);

// Who may read a new file.
enum class FileAccess { Everybody, Owner };

// Whoever reads the file finds the old content or the new one, never a part. Folders are made.
void WriteFile(const std::filesystem::path& path, std::span<const std::byte> content,
               FileAccess access = FileAccess::Everybody);
void WriteFile(const std::filesystem::path& path, std::string_view content,
               FileAccess access = FileAccess::Everybody);

// The place of a name that came from outside, below the folder. A name that leads out of it is refused.
std::filesystem::path PlaceInside(const std::filesystem::path& folder, std::string_view name);

}  // namespace kelpo
