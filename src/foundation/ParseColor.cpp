#include "foundation/ParseColor.h"

#include <charconv>
#include <cstdint>

namespace kelpo {

std::optional<Color> ParseColor(std::string_view text) {
  if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return {};
  std::uint32_t bits = 0;
  const char* end = text.data() + text.size();
  if (std::from_chars(text.data() + 1, end, bits, 16).ptr != end) return {};
  if (text.size() == 7) bits = bits << 8 | 0xFF;
  const auto channel = [bits](int shift) { return static_cast<float>(bits >> shift & 0xFF) / 255; };
  return Color{channel(24), channel(16), channel(8), channel(0)};
}

}  // namespace kelpo
