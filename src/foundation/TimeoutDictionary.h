#pragma once

#include <map>
#include <mutex>
#include <optional>
#include <stdexcept>
#include <unordered_map>
#include <utility>

#include "foundation/PreciseDateTime.h"

namespace kelpo {

// A thread-safe map whose entries expire, each after a timeout of its own.
template <typename Key, typename Value>
class TimeoutDictionary {
 public:
  static constexpr TimeSpan Forever = TimeSpan::max();

  // Throws if the key has an entry that hasn't expired.
  void Add(const Key& key, Value value, TimeSpan timeout) {
    const std::lock_guard lock(_lock);
    DropExpired();
    DateTime expiry = LastDateTime;
    if (timeout != Forever) {
      expiry = PreciseDateTime().Now() + timeout;
      while (_timeouts.contains(expiry)) expiry += 1ms;  // the map needs different times
    }
    if (!_storage.try_emplace(key, std::move(value), expiry).second) {
      throw std::invalid_argument("An item with the same key has already been added.");
    }
    if (timeout != Forever) _timeouts.emplace(expiry, key);
  }

  std::optional<Value> TryGetValue(const Key& key) {
    const std::lock_guard lock(_lock);
    DropExpired();
    const auto found = _storage.find(key);
    return found == _storage.end() ? std::nullopt : std::optional(found->second.first);
  }

  void Remove(const Key& key) {
    const std::lock_guard lock(_lock);
    const auto found = _storage.find(key);
    if (found == _storage.end()) return;
    _timeouts.erase(found->second.second);
    _storage.erase(found);
  }

  void CheckExpired() {
    const std::lock_guard lock(_lock);
    DropExpired();
  }

 private:
  void DropExpired() {
    const DateTime now = PreciseDateTime().Now();
    while (!_timeouts.empty() && _timeouts.begin()->first <= now) {
      _storage.erase(_timeouts.begin()->second);
      _timeouts.erase(_timeouts.begin());
    }
  }

  std::mutex _lock;
  std::unordered_map<Key, std::pair<Value, DateTime>> _storage;
  std::map<DateTime, Key> _timeouts;
};

}  // namespace kelpo
