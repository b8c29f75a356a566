#include "protocol/Hex.h"

#include <fmt/format.h>

namespace kelpo {

std::string ToHexString(std::span<const std::uint8_t> bytes, bool isUppercase) {
  return isUppercase ? fmt::format("{:02X}", fmt::join(bytes, ""))
                     : fmt::format("{:02x}", fmt::join(bytes, ""));
}

}  // namespace kelpo
