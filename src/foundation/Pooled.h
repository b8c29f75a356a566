#pragma once

#include <ranges>
#include <utility>
#include <vector>

namespace kelpo {

// A temporary collection, empty at first, that reuses the memory of earlier ones on this thread:
//
//   Pooled<std::vector<Entity*>> found;
//   found->push_back(entity);
template <typename Collection>
class Pooled {
 public:
  Pooled() {
    if (Free().empty()) return;
    _collection = std::move(Free().back());
    Free().pop_back();
  }
  Pooled(const Pooled&) = delete;
  Pooled& operator=(const Pooled&) = delete;
  ~Pooled() {
    _collection.clear();
    Free().push_back(std::move(_collection));
  }

  Collection& operator*() { return _collection; }
  Collection* operator->() { return &_collection; }
  const Collection* operator->() const { return &_collection; }

 private:
  static std::vector<Collection>& Free() {
    thread_local std::vector<Collection> free;
    return free;
  }

  Collection _collection;
};

// A temporary copy of a collection, for iterating while the original may change:
//
//   for (Entity* entity : PooledBuffer(entities)) Destroy(entity);
template <typename T>
class PooledBuffer {
 public:
  template <std::ranges::input_range Items>
  explicit PooledBuffer(const Items& source) {
    for (const auto& item : source) _items->push_back(item);
  }

  auto begin() { return _items->begin(); }
  auto end() { return _items->end(); }

 private:
  Pooled<std::vector<T>> _items;
};
template <std::ranges::input_range Items>
PooledBuffer(const Items&) -> PooledBuffer<std::ranges::range_value_t<Items>>;

}  // namespace kelpo
