#pragma once

#include <atomic>
#include <thread>

#include "foundation/TimeSpan.h"

namespace kelpo {

// Dispose may be called by any thread and more than once; OnDispose runs once. A derived class calls Dispose
// in its destructor.
class SafeDisposable {
 public:
  virtual ~SafeDisposable() = default;

  void Dispose() {
    if (!_disposed.exchange(true)) OnDispose();
  }
  bool IsUndisposed() const { return !_disposed; }

  // Waits until this is disposed, checking every `quantum`. Returns false if `total` has passed before.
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
