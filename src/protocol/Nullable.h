#pragma once

#include <concepts>
#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

namespace kelpo {

// Types for members of records that may be absent. They distinguish absent from empty, as the wire format and
// some rules of the game do.

// Makes a member present but empty: `List<int> Perks = Empty;`. A default-constructed list is absent.
struct EmptyTag {};
inline constexpr EmptyTag Empty;

// A record or number that may be absent. Unlike std::optional, it throws when an absent value is read, since
// any member can be missing in received data.
template <typename T>
class Optional : public std::optional<T> {
 public:
  using std::optional<T>::optional;

  const T& operator*() const { return this->value(); }
  T& operator*() { return this->value(); }
  const T* operator->() const { return &this->value(); }
  T* operator->() { return &this->value(); }
};

// A text or list that may be absent. It then reads as empty; adding something makes it present.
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

// A dictionary that keeps its entries in the order of insertion: `for (const auto& [id, item] : map)`. Lookup
// is linear, which is enough for the few dozen entries in a record.
template <typename Key, typename T>
class Map : public List<std::pair<Key, T>> {
  using Entries = List<std::pair<Key, T>>;

 public:
  using Entries::Entries;

  // Returns null if the key is missing.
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

  // Adds a default value if the key is missing.
  T& operator[](const Key& key) {
    if (const T* value = Find(key)) return const_cast<T&>(*value);
    return this->emplace_back(key, T{}).second;
  }
};

}  // namespace kelpo
