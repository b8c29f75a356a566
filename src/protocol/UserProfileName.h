#pragma once

#include "foundation/Utf8.h"
#include "protocol/Nullable.h"

namespace kelpo {

// The rule for names of players. It only counts: which characters a name may have is the server's business.
struct UserProfileName {
  static constexpr std::size_t NameMinimumLength = 4;
  static constexpr std::size_t NameMaximumLength = 12;

  static bool IsNameValid(const String& name) {
    const std::size_t length = Utf16Length(name);
    return length >= NameMinimumLength && length <= NameMaximumLength;
  }
};

}  // namespace kelpo
