#include "definitions/DefTable.h"

#include <fmt/format.h>

#include <stdexcept>

namespace kelpo {

void ThrowKeyIsTaken(std::int32_t key) {
  throw std::invalid_argument(fmt::format("Two definitions have the key {}.", key));
}

void ThrowKeyIsMissing(std::int32_t key) {
  throw std::out_of_range(fmt::format("No definition has the key {}.", key));
}

void ThrowNameIsMissing(std::string_view name) {
  throw std::out_of_range(fmt::format("No definition has the name \"{}\".", name));
}

}  // namespace kelpo
