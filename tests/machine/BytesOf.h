#pragma once

#include <span>
#include <string_view>
#include <vector>

namespace kelpo {

inline std::vector<std::byte> BytesOf(std::string_view text) {
  const auto bytes = std::as_bytes(std::span(text));
  return {bytes.begin(), bytes.end()};
}

}  // namespace kelpo
