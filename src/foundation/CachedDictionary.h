#pragma once

#include <functional>
#include <mutex>
#include <optional>
#include <utility>

#include "foundation/TimeoutDictionary.h"

namespace kelpo {

// Caches a function's result for each key until `timeout` has passed; empty results aren't cached.
// Thread-safe. The function runs on one thread at a time and must not use the same dictionary.
template <typename Key, typename Value>
class CachedDictionary {
 public:
  using Getter = std::function<std::optional<Value>(const Key&)>;

  explicit CachedDictionary(Getter getter, TimeSpan timeout = TimeSpan::max())
      : _fnGetter(std::move(getter)), _timeout(timeout) {}

  std::optional<Value> operator[](const Key& key) {
    const std::lock_guard lock(_lock);
    std::optional<Value> value = _storage.TryGetValue(key);
    if (!value) {
      value = _fnGetter(key);
      if (value) _storage.Add(key, *value, _timeout);
    }
    return value;
  }

  void Remove(const Key& key) {
    const std::lock_guard lock(_lock);  // waits for a running getter, whose result is removed, too
    _storage.Remove(key);
  }
  void CheckExpired() { _storage.CheckExpired(); }

 private:
  const Getter _fnGetter;
  const TimeSpan _timeout;
  std::mutex _lock;
  TimeoutDictionary<Key, Value> _storage;
};

}  // namespace kelpo
