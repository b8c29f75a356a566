#pragma once

#include <exception>
#include <functional>
#include <memory>
#include <vector>

#include "reactive/Disposable.h"

namespace kelpo {

class RxObserver;
using RxObserverPtr = std::shared_ptr<RxObserver>;

// Receives what a stream sends until the stream ends or nobody wants to hear it any more; nothing
// arrives after that. It gets the address of each value: only Observable<T> knows the type, so what
// streams do with values is compiled once and not for every type.
//
// Between a source and the last observer stand others, one for each step. Every one holds the next,
// never the other way round, and leaves its source when the next has ended.
class RxObserver {
 public:
  using Next = std::function<void(const void* value)>;
  using Error = std::function<void(const std::exception_ptr& error)>;
  using Completed = std::function<void()>;

  // What has no handler goes on to the target. Without a target, an error is thrown at whoever sends it.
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

  // Ends it without a word.
  void Leave();
  bool IsEnded() const { return _isEnded; }

  // These end after this observer has.
  void Owns(Disposable disposable);
  void IsFedBy(const RxObserverPtr& step);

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
