#pragma once

#include <functional>
#include <future>
#include <memory>

namespace kelpo {

// A thread for what would hold up a frame, or several; each does one thing after the other. The end waits for
// what is at work and drops the rest.
class Worker {
 public:
  explicit Worker(int threads = 1);
  ~Worker();

  std::future<void> Do(std::function<void()> work);  // which also has what it throws

 private:
  struct Threads;
  std::unique_ptr<Threads> _threads;
};

}  // namespace kelpo
