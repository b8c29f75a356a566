#pragma once

#include <string>
#include <string_view>

namespace kelpo {

enum class PathSeparator : char { BackSlash = '\\', ForwardSlash = '/' };

// The path with this separator throughout, and with or without one at its end.
std::string NormalizeSeparators(std::string_view path, PathSeparator separator, bool endSeparator);

// The way from the folder `basePath` to `fullPath`, both absolute. What has no extension is a folder.
std::string GetRelativeFilePath(std::string_view fullPath, std::string_view basePath,
                                PathSeparator separator);

}  // namespace kelpo
