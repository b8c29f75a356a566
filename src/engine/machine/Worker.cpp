#include "engine/machine/Worker.h"

#include <asio/post.hpp>
#include <asio/thread_pool.hpp>

namespace kelpo {

struct Worker::Thread {
  asio::thread_pool Pool{1};
};

Worker::Worker() : _thread(std::make_unique<Thread>()) {}

Worker::~Worker() {
  _thread->Pool.stop();
  _thread->Pool.join();
}

void Worker::Do(std::function<void()> work) { asio::post(_thread->Pool, std::move(work)); }

}  // namespace kelpo
