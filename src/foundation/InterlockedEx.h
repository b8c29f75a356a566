#pragma once

#include <atomic>
#include <functional>
#include <type_traits>

namespace kelpo {

// Atomically replaces a number by `next(number)` if `compare(number, limit)` holds. Returns whether it did.
template <typename T, typename Compare, typename Next>
bool UpdateIf(std::atomic<T>& location, Compare compare, std::type_identity_t<T> limit, Next next) {
  T current = location.load();
  while (compare(current, limit)) {
    if (location.compare_exchange_weak(current, next(current))) return true;
  }
  return false;
}

template <typename T>
bool ExchangeIfGreaterThan(std::atomic<T>& location, std::type_identity_t<T> comparison,
                           std::type_identity_t<T> value) {
  return UpdateIf(location, std::greater<T>(), comparison, [=](T) { return value; });
}
template <typename T>
bool ExchangeIfLessThan(std::atomic<T>& location, std::type_identity_t<T> comparison,
                        std::type_identity_t<T> value) {
  return UpdateIf(location, std::less<T>(), comparison, [=](T) { return value; });
}

// An atomic minimum and maximum.
template <typename T>
bool ExchangeIfGreaterThan(std::atomic<T>& location, std::type_identity_t<T> value) {
  return ExchangeIfGreaterThan(location, value, value);
}
template <typename T>
bool ExchangeIfLessThan(std::atomic<T>& location, std::type_identity_t<T> value) {
  return ExchangeIfLessThan(location, value, value);
}

template <typename T>
bool IncrementTo(std::atomic<T>& location, std::type_identity_t<T> threshold) {
  return UpdateIf(location, std::less<T>(), threshold, [](T current) { return current + 1; });
}
template <typename T>
bool DecrementTo(std::atomic<T>& location, std::type_identity_t<T> threshold) {
  return UpdateIf(location, std::greater<T>(), threshold, [](T current) { return current - 1; });
}

}  // namespace kelpo
