#pragma once

#include <cstddef>
#include <functional>
#include <future>
#include <memory>

namespace kelpo {

// Threads for work that would hold up a frame. Each does one job after the other. The destructor waits for
// jobs that are running and drops those that haven't started. Without threads (0), the caller does each job
// at once, so all happens in the same order every time.
class Worker {
 public:
  explicit Worker(int threads = 1);
  ~Worker();

  std::future<void> Do(std::function<void()> work);  // the future also carries exceptions

  // Calls work(0) to work(count - 1), which must not throw, and returns when all are done. The calling thread
  // and these threads each take the next number until none is left, so few threads wake up for little work.
  void DoAll(std::size_t count, const std::function<void(std::size_t)>& work);

 private:
  const std::size_t _threadCount;
  struct Threads;
  std::unique_ptr<Threads> _threads;  // null if there are none
};

}  // namespace kelpo
