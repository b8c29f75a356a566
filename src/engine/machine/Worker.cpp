#include "engine/machine/Worker.h"

#include <SDL_thread.h>

#include <asio/post.hpp>
#include <asio/thread_pool.hpp>
#include <asio/use_future.hpp>

namespace kelpo {

struct Worker::Threads {
  asio::thread_pool Pool;
};

Worker::Worker(int threads) : _threads(new Threads{asio::thread_pool(static_cast<std::size_t>(threads))}) {}

Worker::~Worker() {
  _threads->Pool.stop();
  _threads->Pool.join();
}

std::future<void> Worker::Do(std::function<void()> work) {
  return asio::post(
      _threads->Pool, asio::use_future([work = std::move(work)] {
        work();
        SDL_TLSCleanup();  // SDL frees its data for a thread by itself only if it has started the thread
      }));
}

}  // namespace kelpo
