#pragma once

#include <string>

#include "protocol/ConnectionMessages.h"

namespace kelpo {

// Identifies the match that the client shows.
struct RoomIdentity {
  int Id = 0;  // of the level
  RoomTypeCode RoomType{};

  std::string ToText() const;
};

}  // namespace kelpo
