#pragma once

#include <functional>
#include <mutex>
#include <stdexcept>
#include <utility>
#include <vector>

namespace kelpo {

// A thread-safe pool of objects that are costly to create. T is some kind of pointer.
template <typename T>
class ObjectPool {
 public:
  explicit ObjectPool(std::function<T()> objectGenerator) : _objectGenerator(std::move(objectGenerator)) {
    if (!_objectGenerator) throw std::invalid_argument("objectGenerator");
  }

  // Returns an idle object or a new one; null once the pool is disposed.
  T GetObject() {
    {
      const std::lock_guard lock(_lock);
      if (_isDisposed) return T();
      if (!_objects.empty()) {
        T object = std::move(_objects.back());
        _objects.pop_back();
        return object;
      }
    }
    return _objectGenerator();
  }

  void PutObject(T object) {
    const std::lock_guard lock(_lock);
    if (!_isDisposed) _objects.push_back(std::move(object));
  }

  void Increase(int size) {
    for (int i = 0; i < size; ++i) PutObject(_objectGenerator());
  }

  void Dispose() {
    std::vector<T> dropped;  // destroyed after the lock is released, as the destructors may use the pool
    const std::lock_guard lock(_lock);
    _isDisposed = true;
    dropped.swap(_objects);
  }

 private:
  const std::function<T()> _objectGenerator;
  std::mutex _lock;
  std::vector<T> _objects;
  bool _isDisposed = false;
};

}  // namespace kelpo
