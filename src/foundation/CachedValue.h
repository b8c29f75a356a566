#pragma once

#include <functional>
#include <mutex>
#include <stdexcept>
#include <utility>

#include "foundation/PreciseDateTime.h"

namespace kelpo {

// A value that is costly to get and stays good for a while. However many threads ask, one gets it.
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
      _expire = PreciseDateTime().Now() + _timeout;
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
