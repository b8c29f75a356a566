#pragma once

#include <exception>
#include <functional>
#include <memory>
#include <vector>

#include "foundation/Disposable.h"

namespace kelpo {

// Receives what a stream sends until the stream ends or nobody wants to hear it any more; nothing
// arrives after that. It gets the address of each value: only Observable<T> knows the type, so what
// streams do with values is compiled once and not for every type.
//
// Streams hold their observers, never the other way round: an observer only knows how to leave.
class Observer {
 public:
  using Next = std::function<void(const void* value)>;
  using Error = std::function<void(const std::exception_ptr& error)>;
  using Completed = std::function<void()>;

  // Without an error handler, an error is thrown at whoever sends it.
  explicit Observer(Next next, Error error = nullptr, Completed completed = nullptr);

  void OnNext(const void* value) const {
    if (!_isEnded) _next(value);
  }
  void OnError(const std::exception_ptr& error);
  void OnCompleted();

  // Ends it without a word.
  void Leave();
  bool IsEnded() const { return _isEnded; }

  // What feeds this observer is disposed when it ends.
  void Owns(Disposable source);

 private:
  std::vector<Disposable> End();

  bool _isEnded = false;
  Next _next;
  Error _error;
  Completed _completed;
  std::vector<Disposable> _sources;
};

using ObserverPtr = std::shared_ptr<Observer>;

}  // namespace kelpo
