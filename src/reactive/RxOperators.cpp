#include "reactive/RxOperators.h"

#include <deque>
#include <utility>

namespace kelpo {

RxStream StreamOf(std::vector<RxStream> streams) {
  return RxStream([streams = std::move(streams)](const RxObserverPtr& observer) {
    for (const RxStream& stream : streams) observer->OnNext(&stream);
    observer->OnCompleted();
  });
}

namespace {

// The state of one subscription to merged streams.
class Merging : public std::enable_shared_from_this<Merging> {
 public:
  Merging(RxObserverPtr observer, int maxConcurrent) : _observer(std::move(observer)), _free(maxConcurrent) {}

  void Add(const RxStream& stream) {
    ++_open;
    _waiting.push_back(stream);
    StartNext();
  }

  void Close() {
    if (--_open == 0) _observer->OnCompleted();
  }

 private:
  // A loop, not a recursion: a stream may end within the call that starts it, and many of those would
  // overflow the stack.
  void StartNext() {
    if (std::exchange(_isStarting, true)) return;
    const Disposable reset = Disposable::Of([this] { _isStarting = false; });  // also if a handler throws
    while (_free > 0 && !_waiting.empty()) {
      const RxStream next = std::move(_waiting.front());
      _waiting.pop_front();
      --_free;
      next.SendTo(_observer, nullptr, nullptr, [self = shared_from_this()] {
        ++self->_free;
        self->Close();
        self->StartNext();
      });
    }
  }

  RxObserverPtr _observer;
  int _free;
  bool _isStarting = false;
  int _open = 1;  // the inner streams that haven't completed, and the outer one
  std::deque<RxStream> _waiting;
};

}  // namespace

RxStream MergeStreams(const RxStream& streams, int maxConcurrent) {
  return RxStream([=](const RxObserverPtr& observer) {
    const auto merging = std::make_shared<Merging>(observer, maxConcurrent);
    streams.SendTo(
        observer, [merging](const void* value) { merging->Add(*static_cast<const RxStream*>(value)); },
        nullptr, [merging] { merging->Close(); });
  });
}

RxStream SwitchStreams(const RxStream& streams) {
  return RxStream([=](const RxObserverPtr& observer) {
    struct State {
      std::weak_ptr<RxObserver> Current;
      int Open = 1;
    };
    const auto state = std::make_shared<State>();
    const auto close = [observer, state] {
      if (--state->Open == 0) observer->OnCompleted();
    };
    streams.SendTo(
        observer,
        [=](const void* value) {
          if (const auto previous = state->Current.lock(); previous != nullptr && !previous->IsEnded()) {
            previous->Unsubscribe();
            --state->Open;
          }
          ++state->Open;
          state->Current = static_cast<const RxStream*>(value)->SendTo(observer, nullptr, nullptr, close);
        },
        nullptr, close);
  });
}

RxStream Amb(const RxStream& first, const RxStream& second) {
  return RxStream([=](const RxObserverPtr& observer) {
    // Each source gets an observer of its own, a step. The first one to receive anything ends the other.
    const auto steps = std::make_shared<std::vector<std::weak_ptr<RxObserver>>>();
    const auto won = std::make_shared<bool>(false);
    for (const RxStream& source : {first, second}) {
      if (*won) return;
      const std::size_t index = steps->size();
      const auto win = [=] {
        if (std::exchange(*won, true)) return;
        for (std::size_t i = 0; i < steps->size(); ++i) {
          const auto other = (*steps)[i].lock();
          if (i != index && other != nullptr) other->Unsubscribe();
        }
      };
      steps->push_back(source.SendTo(
          observer,
          [=](const void* value) {
            win();
            observer->OnNext(value);
          },
          [=](const std::exception_ptr& error) {
            win();
            observer->OnError(error);
          },
          [=] {
            win();
            observer->OnCompleted();
          }));
    }
  });
}

RxStream SkipUntil(const RxStream& source, const RxStream& other) {
  return RxStream([=](const RxObserverPtr& observer) {
    const auto isOpen = std::make_shared<bool>(false);
    Take(other, 1).SendTo(observer, [isOpen](const void*) { *isOpen = true; }, nullptr, [] {});
    source.SendTo(observer, [observer, isOpen](const void* value) {
      if (*isOpen) observer->OnNext(value);
    });
  });
}

RxStream TakeUntil(const RxStream& source, const RxStream& other) {
  return RxStream([=](const RxObserverPtr& observer) {
    other.SendTo(observer, [observer](const void*) { observer->OnCompleted(); }, nullptr, [] {});
    source.SendTo(observer);
  });
}

RxStream Take(const RxStream& source, int count) {
  if (count <= 0) return StreamOf({});
  return source.Transform([count](const RxObserverPtr& observer) {
    return [observer, left = count](const void* value) mutable {
      if (left == 0) return;  // sent by a handler that is still processing the last one
      const bool isLast = --left == 0;
      observer->OnNext(value);
      if (isLast) observer->OnCompleted();
    };
  });
}

RxStream TakeWhile(const RxStream& source, std::function<bool(const void* value)> predicate) {
  return source.Transform([predicate = std::move(predicate)](const RxObserverPtr& observer) {
    return [observer, predicate](const void* value) {
      if (predicate(value)) {
        observer->OnNext(value);
      } else {
        observer->OnCompleted();
      }
    };
  });
}

RxStream Catch(const RxStream& source,
               std::function<std::optional<RxStream>(const std::exception_ptr& error)> handler) {
  return RxStream([source, handler = std::move(handler)](const RxObserverPtr& observer) {
    source.SendTo(observer, nullptr, [observer, handler](const std::exception_ptr& error) {
      if (const std::optional<RxStream> next = handler(error)) {
        next->SendTo(observer);
      } else {
        observer->OnError(error);
      }
    });
  });
}

namespace {

// Subscribes again and again. A loop, not a recursion: a source may end within the call that subscribes.
class Repeating : public std::enable_shared_from_this<Repeating> {
 public:
  Repeating(RxObserverPtr observer, RxStream source)
      : _observer(std::move(observer)), _source(std::move(source)) {}

  void AfterCompletion() {
    Loop([this] {
      _source.SendTo(_observer, nullptr, nullptr, [self = shared_from_this()] { self->AfterCompletion(); });
    });
  }

  void AfterError(int timesLeft) {
    Loop([this, timesLeft] {
      _source.SendTo(_observer, nullptr,
                     [self = shared_from_this(), timesLeft](const std::exception_ptr& error) {
                       if (timesLeft <= 1) return self->_observer->OnError(error);
                       self->AfterError(timesLeft - 1);
                     });
    });
  }

 private:
  void Loop(std::function<void()> subscribe) {
    _next = std::move(subscribe);
    if (std::exchange(_isRunning, true)) return;
    const Disposable reset = Disposable::Of([this] { _isRunning = false; });  // also if a handler throws
    while (const auto next = std::exchange(_next, nullptr)) {
      if (!_observer->IsEnded()) next();
    }
  }

  RxObserverPtr _observer;
  RxStream _source;
  std::function<void()> _next;
  bool _isRunning = false;
};

}  // namespace

RxStream Repeat(const RxStream& source) {
  return RxStream([source](const RxObserverPtr& observer) {
    std::make_shared<Repeating>(observer, source)->AfterCompletion();
  });
}

RxStream Retry(const RxStream& source, int count) {
  return RxStream([source, count](const RxObserverPtr& observer) {
    std::make_shared<Repeating>(observer, source)->AfterError(count);
  });
}

RxStream Do(const RxStream& source, RxObserver::Next next, RxObserver::Error error,
            RxObserver::Completed completed) {
  return RxStream([=](const RxObserverPtr& observer) {
    source.SendTo(
        observer,
        [=](const void* value) {
          if (next) next(value);
          observer->OnNext(value);
        },
        [=](const std::exception_ptr& failure) {
          if (error) error(failure);
          observer->OnError(failure);
        },
        [=] {
          if (completed) completed();
          observer->OnCompleted();
        });
  });
}

RxStream Finally(const RxStream& source, std::function<void()> action) {
  return RxStream([source, action = std::move(action)](const RxObserverPtr& observer) {
    observer->AddDisposable(Disposable::Of(action));
    source.SendTo(observer);
  });
}

}  // namespace kelpo
