#include "machine/ChooseDataFolder.h"

#include <fmt/format.h>

#include <stdexcept>

namespace kelpo {

std::filesystem::path ChooseDataFolder(const std::filesystem::path& given,
                                       bool (*isOwn)(const std::filesystem::path& folder)) {
  if (std::filesystem::exists(given) && !std::filesystem::is_directory(given))
    throw std::runtime_error(fmt::format("The data folder \"{}\" is a file.", given.string()));
  const auto isFree = [](const std::filesystem::path& place) {
    return !std::filesystem::exists(place) ||
           (std::filesystem::is_directory(place) && std::filesystem::is_empty(place));
  };
  std::filesystem::path folder = given;
  for (int i = 1; !isFree(folder) && !isOwn(folder); ++i) folder = given / fmt::format("arena{}", i);
  return folder;
}

}  // namespace kelpo
