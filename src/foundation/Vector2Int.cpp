#include "foundation/Vector2Int.h"

#include <fmt/format.h>

#include <stdexcept>

namespace kelpo {

int& Vector2Int::operator[](int index) {
  if (index == 0) return x;
  if (index == 1) return y;
  throw std::out_of_range(fmt::format("Invalid Vector2Int index addressed: {}!", index));
}

int Vector2Int::operator[](int index) const { return const_cast<Vector2Int&>(*this)[index]; }

std::string Vector2Int::ToString() const { return fmt::format("({}, {})", x, y); }

}  // namespace kelpo
