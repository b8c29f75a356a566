#pragma once

#include <cstddef>
#include <iterator>
#include <type_traits>

#include "entities/PrimitiveCollection.h"
#include "foundation/Link.h"

// How collections store and return their items, for all item types.
namespace kelpo {

// The type in which a collection returns an item: a Link for an entity, which checks for null.
template <typename T>
struct ItemResult {
  using Type = T;
};
template <typename T>
struct ItemResult<T*> {
  using Type = Link<T>;
};

// Items are stored as Values, and entities always as `Entity*`, whatever their class in the collection.
template <typename T>
Value PackItem(const T& item) {
  if constexpr (std::is_pointer_v<T>) {
    return Value(static_cast<Entity*>(item));
  } else {
    return Value(item);
  }
}
template <typename T>
T UnpackItem(const Value& item) {
  if constexpr (std::is_pointer_v<T>) {
    return static_cast<T>(item.As<Entity*>());
  } else {
    return item.As<T>();
  }
}

template <typename T>
bool IsItem(const Value& item) {
  if constexpr (std::is_void_v<T>) {
    return item.IsEmpty();
  } else if constexpr (std::is_pointer_v<T>) {
    Entity* const* entity = item.If<Entity*>();
    return entity != nullptr && (*entity == nullptr || dynamic_cast<T>(*entity) != nullptr);
  } else {
    return item.Is<T>();
  }
}

template <typename T, typename TKey = void>
PrimitiveCollection::ItemTypes ItemTypesOf() {
  return {&TypeOf<std::remove_pointer_t<T>>(), std::is_void_v<TKey> ? nullptr : &TypeOf<TKey>(),
          std::is_pointer_v<T>, [](const PrimitiveCollection::Entry& entry) {
            return IsItem<T>(entry.Item) && IsItem<TKey>(entry.Key);
          }};
}

// Makes every collection a range of its items, for loops and the algorithms of std::ranges. The collection
// may change during a loop.
template <typename T>
class ItemIterator {
 public:
  using value_type = T;
  using difference_type = std::ptrdiff_t;

  explicit ItemIterator(const PrimitiveCollection& collection) : _cursor(collection) {}

  T operator*() const { return UnpackItem<T>(_cursor.Item()); }
  ItemIterator& operator++() {
    _cursor.Next();
    return *this;
  }
  void operator++(int) { _cursor.Next(); }
  bool operator==(std::default_sentinel_t) const { return _cursor.IsOver(); }

 private:
  PrimitiveCollection::Cursor _cursor;
};

}  // namespace kelpo
