#pragma once

#include <deque>
#include <vector>

namespace kelpo {

// A pool of reusable objects at fixed addresses. The pool owns them.
template <typename T>
class QuibPool {
 public:
  T& Allocate() {
    if (_free.empty()) return _all.emplace_back();
    T& object = *_free.back();
    _free.pop_back();
    return object;
  }
  void Deallocate(T& object) {
    object.Reset();
    _free.push_back(&object);
  }

 private:
  std::deque<T> _all;
  std::vector<T*> _free;
};

}  // namespace kelpo
