#pragma once

#include <cstdint>

#include "protocol/ConnectionMessages.h"

namespace kelpo {

// Who is logged in.
struct PrivateUserProfileData {
  std::int64_t UserId = 0;
  UserRoleCode UserRole{};
};

}  // namespace kelpo
