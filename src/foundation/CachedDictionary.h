#pragma once

#include <functional>
#include <mutex>
#include <optional>
#include <utility>

#include "foundation/TimeoutDictionary.h"

namespace kelpo {

// Remembers for a while what a function gave for each key; nothing isn't remembered. Safe for several
// threads; the function runs once at a time and must not use the same dictionary.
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
    const std::lock_guard lock(_lock);  // what the function is just getting goes, too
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
