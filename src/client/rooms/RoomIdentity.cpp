#include "client/rooms/RoomIdentity.h"

#include <fmt/format.h>

#include "protocol/Form.h"

namespace kelpo {

std::string RoomIdentity::ToText() const { return fmt::format("Id: {}, RoomType: {}", Id, NameOf(RoomType)); }

}  // namespace kelpo
