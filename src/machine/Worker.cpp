#include "machine/Worker.h"

#include <algorithm>
#include <asio/post.hpp>
#include <asio/thread_pool.hpp>
#include <asio/use_future.hpp>
#include <atomic>

namespace kelpo {

struct Worker::Threads {
  asio::thread_pool Pool;
};

Worker::Worker(int threads)
    : _threadCount(static_cast<std::size_t>(threads)),
      _threads(threads == 0 ? nullptr : new Threads{asio::thread_pool(_threadCount)}) {}

Worker::~Worker() {
  if (_threads == nullptr) return;
  _threads->Pool.stop();
  _threads->Pool.join();
}

std::future<void> Worker::Do(std::function<void()> work) {
  if (_threads == nullptr) {
    std::packaged_task<void()> task(std::move(work));
    task();
    return task.get_future();
  }
  return asio::post(_threads->Pool, asio::use_future(std::move(work)));
}

void Worker::DoAll(std::size_t count, const std::function<void(std::size_t)>& work) {
  struct Progress {
    std::atomic<std::size_t> Begun = 0, Done = 0;
  };
  const auto progress = std::make_shared<Progress>();
  // A thread that wakes up too late finds nothing left, and no longer touches `work`.
  const auto help = [count, progress, &work] {
    for (std::size_t i = progress->Begun++; i < count; i = progress->Begun++) {
      work(i);
      if (++progress->Done == count) progress->Done.notify_all();
    }
  };
  for (std::size_t i = 1; i < std::min(count, _threadCount + 1); ++i) Do(help);
  help();
  for (std::size_t done = progress->Done; done < count; done = progress->Done) progress->Done.wait(done);
}

}  // namespace kelpo
