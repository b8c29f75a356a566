#pragma once

#include <cstdint>

#include "protocol/ConnectionMessages.h"

namespace kelpo {

// The logged-in user.
struct PrivateUserProfileData {
  std::int64_t UserId = 0;
  UserRoleCode UserRole{};
};

}  // namespace kelpo
