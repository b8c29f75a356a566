#include "engine/machine/Worker.h"

#include <SDL_thread.h>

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

void Worker::Do(std::function<void()> work) {
  asio::post(_thread->Pool, [work = std::move(work)] {
    work();
    SDL_TLSCleanup();  // what SDL keeps for a thread, it frees by itself only for its own threads
  });
}

}  // namespace kelpo
