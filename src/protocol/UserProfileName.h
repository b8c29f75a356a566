#pragma once

#include "foundation/Utf8.h"
#include "protocol/Nullable.h"

namespace kelpo {

// Checks the length of a player's name. Only the server checks which characters it contains.
struct UserProfileName {
  static constexpr std::size_t NameMinimumLength = 4;
  static constexpr std::size_t NameMaximumLength = 12;

  static bool IsNameValid(const String& name) {
    const std::size_t length = Utf16Length(name);
    return length >= NameMinimumLength && length <= NameMaximumLength;
  }
};

}  // namespace kelpo
