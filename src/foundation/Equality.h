#pragma once

#include <concepts>
#include <vector>

namespace kelpo {

// Whether values of the type can be compared. A list claims it of itself, whatever is in it.
template <typename T>
constexpr bool hasEquality = requires(const T& value) {
  value == value;
};
template <typename T>
constexpr bool hasEquality<std::vector<T>> = hasEquality<T>;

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
