#pragma once

#include <deque>
#include <limits>
#include <mutex>
#include <optional>
#include <utility>

namespace kelpo {

// A thread-safe queue. Beyond `Threshold` items, the oldest ones are dropped.
template <typename T>
class FixedConcurrentQueue {
 public:
  explicit FixedConcurrentQueue(std::size_t threshold = std::numeric_limits<std::size_t>::max())
      : Threshold(threshold) {}

  const std::size_t Threshold;

  void Enqueue(T item) {
    const std::lock_guard lock(_lock);
    _items.push_back(std::move(item));
    if (_items.size() > Threshold) _items.pop_front();
  }

  std::optional<T> TryDequeue() {
    const std::lock_guard lock(_lock);
    if (_items.empty()) return std::nullopt;
    std::optional<T> item = std::move(_items.front());
    _items.pop_front();
    return item;
  }

 private:
  std::mutex _lock;
  std::deque<T> _items;
};

}  // namespace kelpo
