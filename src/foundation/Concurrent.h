#pragma once

#include <mutex>
#include <shared_mutex>
#include <unordered_set>
#include <utility>
#include <vector>

#include "foundation/Collections.h"

namespace kelpo {

// A thread-safe collection, which can only be used under its lock:
//
//   ConcurrentHashSet<int> ids;
//   const bool isNew = ids.Write([](auto& items) { return items.insert(7).second; });
//   const std::size_t count = ids.Read([](const auto& items) { return items.size(); });
template <typename Collection>
class Concurrent {
 public:
  Concurrent() = default;
  explicit Concurrent(Collection items) : _items(std::move(items)) {}

  // Both return by value, so the caller gets no reference to an item that could be used without the lock.
  template <typename F>
  auto Read(F&& use) const {
    const std::shared_lock lock(_lock);
    return std::forward<F>(use)(_items);
  }
  template <typename F>
  auto Write(F&& use) {
    const std::unique_lock lock(_lock);
    return std::forward<F>(use)(_items);
  }

  // For iterating while other threads change the collection.
  Collection Copy() const {
    return Read([](const Collection& items) { return items; });
  }

 private:
  mutable std::shared_mutex _lock;
  Collection _items;
};

template <typename T>
using ConcurrentHashSet = Concurrent<std::unordered_set<T>>;
template <typename T>
using ConcurrentList = Concurrent<std::vector<T>>;

template <typename T>
bool TryAddIfNotExists(ConcurrentList<T>& list, const T& item) {
  return list.Write([&](std::vector<T>& items) {
    if (IndexOf(items, item) >= 0) return false;
    items.push_back(item);
    return true;
  });
}

}  // namespace kelpo
