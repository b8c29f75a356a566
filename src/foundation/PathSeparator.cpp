#include "foundation/PathSeparator.h"

#include <algorithm>
#include <filesystem>
#include <stdexcept>

namespace kelpo {
namespace {

std::filesystem::path AbsolutePath(std::string_view path, bool isFolder) {
  const std::filesystem::path absolute =
      path.empty() ? "" : NormalizeSeparators(path, PathSeparator::ForwardSlash, isFolder);
  if (absolute.is_absolute()) return absolute;
  throw std::invalid_argument(std::string(path) + " should be a valid absolute path.");
}

}  // namespace

std::string NormalizeSeparators(std::string_view path, PathSeparator separator, bool endSeparator) {
  if (path.empty()) throw std::invalid_argument(" should be a valid path.");

  const char wanted = static_cast<char>(separator);
  std::string normalized(path);
  std::replace(normalized.begin(), normalized.end(), separator == PathSeparator::BackSlash ? '/' : '\\',
               wanted);
  const bool endsWithIt = normalized.back() == wanted;
  if (endSeparator && !endsWithIt) normalized += wanted;
  if (!endSeparator && endsWithIt) normalized.pop_back();
  return normalized;
}

std::string GetRelativeFilePath(std::string_view fullPath, std::string_view basePath,
                                PathSeparator separator) {
  const std::string_view name = fullPath.substr(fullPath.find_last_of("/\\") + 1);
  const bool isFolder = !std::filesystem::path(name).has_extension();
  const std::filesystem::path full = AbsolutePath(fullPath, isFolder);
  return NormalizeSeparators(full.lexically_relative(AbsolutePath(basePath, true)).string(), separator,
                             isFolder);
}

}  // namespace kelpo
