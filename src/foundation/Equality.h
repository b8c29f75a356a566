#pragma once

#include <algorithm>
#include <concepts>
#include <ranges>
#include <string_view>
#include <tuple>
#include <utility>
#include <vector>

namespace kelpo {

// Whether values of the type can be compared by ==. A std::vector depends on its items: it declares an ==
// even if they have none.
template <typename T>
constexpr bool hasEquality = requires(const T& value) { value == value; };
template <typename T>
constexpr bool hasEquality<std::vector<T>> = hasEquality<T>;

// There are two kinds of equality, which differ for vectors and NaN:
//
//                                      vectors      NaN and NaN
//   a == b          (entity setters)   tolerant     differ
//   ExactEqual      (rule values,
//                    reactive fields)  exact        equal
//
// A type whose exact equality isn't its == has a member `bool Equals(const T&) const`.
// Optional values, pairs and sequences other than texts are compared part by part.
template <typename T>
bool ExactEqual(const T& a, const T& b) {
  if constexpr (requires {
                  { a.Equals(b) } -> std::convertible_to<bool>;
                }) {
    return a.Equals(b);
  } else if constexpr (std::floating_point<T>) {
    return a == b || (a != a && b != b);
  } else if constexpr (requires { a.has_value(); }) {
    return a.has_value() == b.has_value() && (!a.has_value() || ExactEqual(*a, *b));
  } else if constexpr (requires { std::tuple_size<T>::value; }) {
    return [&]<std::size_t... I>(std::index_sequence<I...>) {
      return (ExactEqual(std::get<I>(a), std::get<I>(b)) && ...);
    }(std::make_index_sequence<std::tuple_size_v<T>>());
  } else if constexpr (std::ranges::forward_range<const T> && !std::convertible_to<T, std::string_view>) {
    return std::ranges::equal(a, b, [](const auto& x, const auto& y) { return ExactEqual(x, y); });
  } else {
    return a == b;
  }
}

}  // namespace kelpo
