#pragma once

#include <algorithm>
#include <functional>
#include <mutex>
#include <stdexcept>
#include <utility>

#include "foundation/PreciseDateTime.h"

namespace kelpo {

// Caches the result of a costly function for `timeout`. Thread-safe: concurrent callers wait for one call.
template <typename T>
class CachedValue {
 public:
  CachedValue(TimeSpan timeout, std::function<T()> source) : _timeout(timeout), _source(std::move(source)) {
    if (!_source) throw std::invalid_argument("source");
  }

  T Value() {
    const std::lock_guard lock(_lock);
    if (PreciseDateTime().Now() > _expire) {
      _cache = _source();
      const DateTime now = PreciseDateTime().Now();
      _expire = now + std::min(_timeout, LastDateTime - now);  // TimeSpan::max() is for ever
    }
    return _cache;
  }

 private:
  const TimeSpan _timeout;
  const std::function<T()> _source;
  std::mutex _lock;
  DateTime _expire;
  T _cache{};
};

}  // namespace kelpo
