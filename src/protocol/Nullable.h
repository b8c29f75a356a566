#pragma once

#include <concepts>
#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

namespace kelpo {

// The types of a record's members that may be absent. Absent and empty are two things on the wire and in
// some rules, so each of them tells the difference.

// Present, with nothing in it: `List<int> Perks = Empty;`. Without that a new list is absent.
struct EmptyTag {};
inline constexpr EmptyTag Empty;

// A record or number. Unlike std::optional it throws when it is read while absent, for what comes from
// outside may lack anything.
template <typename T>
class Optional : public std::optional<T> {
 public:
  using std::optional<T>::optional;

  const T& operator*() const { return this->value(); }
  T& operator*() { return this->value(); }
  const T* operator->() const { return &this->value(); }
  T* operator->() { return &this->value(); }
};

// A text or list. Reading an absent one is reading an empty one; putting something in makes it present.
template <typename Container>
class Nullable : public Container {
 public:
  using Content = Container;

  Nullable() : _isPresent(false) {}
  Nullable(std::nullopt_t) : _isPresent(false) {}
  Nullable(EmptyTag) {}
  Nullable(Container content) : Container(std::move(content)) {}
  using Container::Container;

  bool IsAbsent() const { return !_isPresent && this->empty(); }

 private:
  bool _isPresent = true;
};

template <typename T>
  requires std::derived_from<T, Nullable<typename T::Content>>
bool operator==(const T& a, const T& b) {
  using Content = typename T::Content;
  return a.IsAbsent() == b.IsAbsent() && static_cast<const Content&>(a) == static_cast<const Content&>(b);
}

using String = Nullable<std::string>;
using Bytes = Nullable<std::vector<std::uint8_t>>;

template <typename T>
using List = Nullable<std::vector<T>>;

// A dictionary in the order of its entries: `for (const auto& [id, item] : map)`. Made for the few dozen
// that a record holds, it looks them up one by one.
template <typename Key, typename T>
class Map : public List<std::pair<Key, T>> {
  using Entries = List<std::pair<Key, T>>;

 public:
  using Entries::Entries;

  // The value, or null when there is none.
  const T* Find(const Key& key) const {
    for (const auto& entry : *this) {
      if (entry.first == key) return &entry.second;
    }
    return nullptr;
  }

  const T& At(const Key& key) const {
    if (const T* value = Find(key)) return *value;
    throw std::out_of_range("The given key was not present in the dictionary.");
  }

  T ValueOr(const Key& key, T fallback) const {
    const T* value = Find(key);
    return value == nullptr ? std::move(fallback) : *value;
  }

  // The value, made first when there is none.
  T& operator[](const Key& key) {
    if (const T* value = Find(key)) return const_cast<T&>(*value);
    return this->emplace_back(key, T{}).second;
  }
};

}  // namespace kelpo
