#pragma once

#include <string>
#include <string_view>

namespace kelpo {

enum class PathSeparator : char { BackSlash = '\\', ForwardSlash = '/' };

// Replaces all separators by `separator`, and adds or removes one at the end according to `endSeparator`.
std::string NormalizeSeparators(std::string_view path, PathSeparator separator, bool endSeparator);

// The path of `fullPath` relative to the folder `basePath`; both must be absolute. A name without extension
// counts as a folder.
std::string GetRelativeFilePath(std::string_view fullPath, std::string_view basePath,
                                PathSeparator separator);

}  // namespace kelpo
