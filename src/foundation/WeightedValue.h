#pragma once

namespace kelpo {

// A value that can be picked at random. Its probability is proportional to its weight.
template <typename T>
struct WeightedValue {
  int Weight = 0;
  T Value{};
};

}  // namespace kelpo
