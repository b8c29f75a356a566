#pragma once

#include <cstdint>
#include <string>

#include "protocol/ConnectionMessages.h"

namespace kelpo {

// The logged-in user.
struct PrivateUserProfileData {
  std::int64_t UserId = 0;
  UserRoleCode UserRole{};
  std::string Name = "User";  // until the registration or the menu has told the player's name
};

}  // namespace kelpo
