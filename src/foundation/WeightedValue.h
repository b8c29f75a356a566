#pragma once

namespace kelpo {

// Something to pick by chance, and how likely it is next to the others.
template <typename T>
struct WeightedValue {
  int Weight = 0;
  T Value{};
};

}  // namespace kelpo
