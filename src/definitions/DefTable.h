#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <string_view>
#include <utility>
#include <vector>

namespace kelpo {

[[noreturn]] void ThrowKeyIsTaken(std::int32_t key);
[[noreturn]] void ThrowKeyIsMissing(std::int32_t key);
[[noreturn]] void ThrowNameIsMissing(std::string_view name);

// Finds definitions by id, or by the type that they define. Iteration follows the order in which they were
// added. The table doesn't own its definitions.
template <typename T, typename Key = std::int32_t>
class DefTable {
 public:
  class Iterator {
   public:
    explicit Iterator(const T* const* position) : _position(position) {}

    const T& operator*() const { return **_position; }
    const T* operator->() const { return *_position; }
    Iterator& operator++() {
      ++_position;
      return *this;
    }
    bool operator==(const Iterator&) const = default;

   private:
    const T* const* _position;
  };

  // Throws if a definition with this key exists.
  void Add(Key key, const T& def) {
    const auto place = PlaceOf(key);
    if (place != _byKey.end() && place->first == key) ThrowKeyIsTaken(static_cast<std::int32_t>(key));
    _byKey.insert(place, {key, &def});
    _defs.push_back(&def);
  }

  // Returns null if there is none.
  const T* Find(Key key) const {
    const auto place = PlaceOf(key);
    return place != _byKey.end() && place->first == key ? place->second : nullptr;
  }
  bool Contains(Key key) const { return Find(key) != nullptr; }

  const T& operator[](Key key) const {
    const T* def = Find(key);
    if (def == nullptr) ThrowKeyIsMissing(static_cast<std::int32_t>(key));
    return *def;
  }

  // Returns the first definition with this name, or null.
  const T* Find(std::string_view name) const {
    for (const T& def : *this) {
      if (std::string_view(def.Name) == name) return &def;
    }
    return nullptr;
  }
  const T& First(std::string_view name) const {
    const T* def = Find(name);
    if (def == nullptr) ThrowNameIsMissing(name);
    return *def;
  }

  Iterator begin() const { return Iterator(_defs.data()); }
  Iterator end() const { return Iterator(_defs.data() + _defs.size()); }
  std::size_t size() const { return _defs.size(); }
  bool empty() const { return _defs.empty(); }

 private:
  auto PlaceOf(Key key) const {
    return std::lower_bound(_byKey.begin(), _byKey.end(), key,
                            [](const auto& entry, Key wanted) { return entry.first < wanted; });
  }

  std::vector<const T*> _defs;
  std::vector<std::pair<Key, const T*>> _byKey;  // sorted
};

}  // namespace kelpo
