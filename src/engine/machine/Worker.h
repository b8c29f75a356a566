#pragma once

#include <functional>
#include <memory>

namespace kelpo {

// A thread for what would hold up a frame. One thing after the other; the end waits for the one at work
// and drops the others.
class Worker {
 public:
  Worker();
  ~Worker();

  void Do(std::function<void()> work);

 private:
  struct Thread;
  std::unique_ptr<Thread> _thread;
};

}  // namespace kelpo
