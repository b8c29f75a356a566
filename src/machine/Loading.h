#pragma once

#include <atomic>
#include <chrono>
#include <functional>
#include <future>
#include <memory>

#include "machine/Worker.h"

namespace kelpo {

// Something that is being loaded. Poll IsDone once a frame.
template <typename T>
class Loading {
 public:
  virtual ~Loading() = default;

  virtual bool IsDone() = 0;
  virtual float Progress() const = 0;  // 0 to 1
  virtual T Result() = 0;              // call it once, when IsDone; throws if the loading failed
};

// Runs `load` on the worker. The function may report its progress, from 0 to 1.
template <typename T>
std::shared_ptr<Loading<T>> LoadOn(Worker& worker, std::function<T(std::atomic<float>& progress)> load) {
  struct Job final : Loading<T> {
    std::atomic<float> Part = 0;
    std::promise<T> Promise;
    std::future<T> Future = Promise.get_future();

    bool IsDone() override { return Future.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }
    float Progress() const override { return Part; }
    T Result() override { return Future.get(); }
  };
  const auto job = std::make_shared<Job>();
  worker.Do([job, load = std::move(load)] {
    try {
      T result = load(job->Part);
      job->Part = 1;
      job->Promise.set_value(std::move(result));
    } catch (...) {
      job->Promise.set_exception(std::current_exception());
    }
  });
  return job;
}

}  // namespace kelpo
