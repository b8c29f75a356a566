#pragma once

#include <exception>
#include <functional>
#include <memory>
#include <vector>

#include "reactive/Disposable.h"

namespace kelpo {

class RxObserver;
using RxObserverPtr = std::shared_ptr<RxObserver>;

// Receives what a stream sends, until the stream ends or the subscription does; nothing arrives after that.
// It gets the address of each value: only Observable<T> knows the type, so the operators are compiled once
// and not for every type.
//
// A chain of observers leads from the source to the subscriber, with one for each operator. Each one owns the
// next, never the previous one, and leaves its source when the next one has ended.
class RxObserver {
 public:
  using Next = std::function<void(const void* value)>;
  using Error = std::function<void(const std::exception_ptr& error)>;
  using Completed = std::function<void()>;

  // What has no handler is passed on to the target. Without a target, OnError throws the error.
  RxObserver(RxObserverPtr target, Next next, Error error, Completed completed);

  void OnNext(const void* value) const {
    if (_isEnded) return;
    if (_next) {
      _next(value);
    } else if (_target != nullptr) {
      _target->OnNext(value);
    }
  }
  void OnError(const std::exception_ptr& error);
  void OnCompleted();

  // Ends this observer without calling a handler.
  void Unsubscribe();
  bool IsEnded() const { return _isEnded; }

  // What is passed here ends right after this observer: a disposable, or the previous observer in the chain.
  void AddDisposable(Disposable disposable);
  void AddUpstream(const RxObserverPtr& step);

 private:
  class Sources {
   public:
    Sources() = default;
    Sources(Sources&&) = default;
    ~Sources();
    std::vector<std::weak_ptr<RxObserver>> Steps;
    std::vector<Disposable> Others;
  };

  Sources End();

  bool _isEnded = false;
  RxObserverPtr _target;
  Next _next;
  Error _error;
  Completed _completed;
  Sources _sources;
};

}  // namespace kelpo
