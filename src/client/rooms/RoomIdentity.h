#pragma once

#include <string>

#include "protocol/ConnectionMessages.h"

namespace kelpo {

// Which match is to be seen.
struct RoomIdentity {
  int Id = 0;  // of the level
  RoomTypeCode RoomType{};

  std::string ToText() const;
};

}  // namespace kelpo
