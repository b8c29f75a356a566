#pragma once

#include <concepts>

namespace kelpo {

// Three equalities are in force, and they differ where it matters:
//
//                                      vectors      NaN and NaN
//   a == b          (entity setters)   tolerant     differ
//   ExactEqual      (rule values,
//                    reactive fields)  exact        equal
//
// A type whose exact equality isn't its == has a member `bool Equals(const T&) const`.
template <typename T>
bool ExactEqual(const T& a, const T& b) {
  if constexpr (requires {
                  { a.Equals(b) } -> std::convertible_to<bool>;
                }) {
    return a.Equals(b);
  } else if constexpr (std::floating_point<T>) {
    return a == b || (a != a && b != b);
  } else {
    return a == b;
  }
}

}  // namespace kelpo
