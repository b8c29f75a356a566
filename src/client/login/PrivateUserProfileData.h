#pragma once

#include <cstdint>
#include <string>

#include "protocol/ConnectionMessages.h"

namespace kelpo {

// The logged-in user.
struct PrivateUserProfileData {
  std::int64_t UserId = 0;
  UserRoleCode UserRole{};
  std::string Name = "User";  // for the tutorial: the name from the registration, if that was since the login
};

}  // namespace kelpo
