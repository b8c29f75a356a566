#pragma once

#include <functional>
#include <future>
#include <memory>

namespace kelpo {

// One or more threads for work that would hold up a frame. Each does one job after the other. The destructor
// waits for jobs that are running and drops those that haven't started.
class Worker {
 public:
  explicit Worker(int threads = 1);
  ~Worker();

  std::future<void> Do(std::function<void()> work);  // the future also carries exceptions

 private:
  struct Threads;
  std::unique_ptr<Threads> _threads;
};

}  // namespace kelpo
