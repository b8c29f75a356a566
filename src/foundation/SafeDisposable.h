#pragma once

#include <atomic>
#include <thread>

#include "foundation/TimeSpan.h"

namespace kelpo {

// Can be ended by any thread at any time, and ends once. A derived class calls Dispose in its destructor.
class SafeDisposable {
 public:
  virtual ~SafeDisposable() = default;

  void Dispose() {
    if (!_disposed.exchange(true)) OnDispose();
  }
  bool IsUndisposed() const { return !_disposed; }

  // Looks every `quantum` whether it has ended; false when `total` has gone by.
  bool WaitDispose(TimeSpan total, TimeSpan quantum) const {
    for (TimeSpan waited{}; waited < total; waited += quantum) {
      if (_disposed) return true;
      std::this_thread::sleep_for(quantum);
    }
    return false;
  }

 protected:
  virtual void OnDispose() {}

 private:
  std::atomic<bool> _disposed = false;
};

}  // namespace kelpo
