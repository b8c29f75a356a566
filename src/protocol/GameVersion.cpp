#include "protocol/GameVersion.h"

#include <fmt/format.h>

namespace kelpo {

std::string GameVersion::ToText() const {
  constexpr auto Text =
      R"({{"Version": "{}", "Build": "{}", "Branch": "{}", "GitHash": "{}", "SerializerHash": "{}"}})";
  return fmt::format(Text, Version, Build, Branch, GitHash, SerializerHash);
}

}  // namespace kelpo
