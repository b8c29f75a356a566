#pragma once

#include <concepts>
#include <coroutine>
#include <exception>
#include <memory>
#include <stdexcept>
#include <utility>

namespace kelpo {

// A coroutine that yields values one at a time, and continues when it is asked for the next one:
//
//     Generator<float> Halves(float from) {
//       for (; from > 0.1f; from /= 2) co_yield from;
//     }
//
// It runs after its caller has returned, so pass arguments by value, never by reference.
//
// Copies share one sequence. Its arguments and captures are released as soon as it has finished or End was
// called, but never while it runs: a step may end its own sequence or drop the last copy of it.
template <typename T>
class [[nodiscard]] Generator {
 public:
  class promise_type;

  Generator() = default;

  // Starts a sequence from a lambda and keeps the lambda's captures as long as the sequence. Don't call a
  // lambda with captures yourself: they would be destroyed before the first step.
  template <typename Lambda>
    requires std::same_as<std::invoke_result_t<Lambda&>, Generator>
  Generator(Lambda lambda)  // NOLINT
      : Generator(Start(std::make_shared<Lambda>(std::move(lambda)))) {}

  // Runs up to the next value; returns false if there is none. An exception
  // ends the sequence and is rethrown.
  bool Advance() {
    const std::shared_ptr<State> state = _state;
    return state != nullptr && state->Advance();
  }

  const T& Current() const { return _state->Frame.promise().Current; }

  void End() {
    if (const std::shared_ptr<State> state = _state) state->End();
  }

  bool IsEmpty() const { return _state == nullptr; }
  bool IsShared() const { return _state.use_count() > 1; }

  friend bool operator==(const Generator&, const Generator&) = default;

 private:
  struct State {
    std::coroutine_handle<promise_type> Frame;
    std::shared_ptr<void> Captures;
    bool IsRunning = false;
    bool IsEnded = false;

    explicit State(std::coroutine_handle<promise_type> frame) : Frame(frame) {}
    State(const State&) = delete;
    State& operator=(const State&) = delete;
    ~State() { Release(); }

    bool Advance() {
      if (!Frame) return false;
      if (IsRunning) throw std::logic_error("The sequence is running already.");
      IsRunning = true;
      Frame.resume();
      IsRunning = false;

      const std::exception_ptr error = Frame.promise().Error;
      if (IsEnded || Frame.done()) Release();
      if (error) std::rethrow_exception(error);
      return static_cast<bool>(Frame);
    }

    void End() {
      IsEnded = true;
      if (!IsRunning) Release();
    }

    void Release() {
      if (auto frame = std::exchange(Frame, nullptr)) frame.destroy();
      Captures.reset();
    }
  };

  explicit Generator(std::shared_ptr<State> state) : _state(std::move(state)) {}

  template <typename Lambda>
  static Generator Start(std::shared_ptr<Lambda> lambda) {
    Generator sequence = (*lambda)();
    sequence._state->Captures = std::move(lambda);
    return sequence;
  }

  std::shared_ptr<State> _state;
};

template <typename T>
class Generator<T>::promise_type {
 public:
  T Current{};
  std::exception_ptr Error;

  Generator get_return_object() {
    return Generator(std::make_shared<State>(std::coroutine_handle<promise_type>::from_promise(*this)));
  }
  std::suspend_always initial_suspend() noexcept { return {}; }
  std::suspend_always final_suspend() noexcept { return {}; }
  std::suspend_always yield_value(T value) {
    Current = std::move(value);
    return {};
  }
  void return_void() {}
  void unhandled_exception() { Error = std::current_exception(); }
};

}  // namespace kelpo
