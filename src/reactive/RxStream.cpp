#include "reactive/RxStream.h"

#include <algorithm>
#include <utility>

namespace kelpo {

RxStream::RxStream(Source source) : _source(std::make_shared<const Source>(std::move(source))) {}
RxStream::RxStream(const RxStream&) = default;
RxStream::RxStream(RxStream&&) noexcept = default;
RxStream& RxStream::operator=(const RxStream&) = default;
RxStream& RxStream::operator=(RxStream&&) noexcept = default;
RxStream::~RxStream() = default;

void RxStream::SendTo(const RxObserverPtr& observer) const {
  if (!observer->IsEnded()) (*_source)(observer);
}

RxObserverPtr RxStream::SendTo(const RxObserverPtr& observer, RxObserver::Next next, RxObserver::Error error,
                               RxObserver::Completed completed) const {
  auto step = std::make_shared<RxObserver>(observer, std::move(next), std::move(error), std::move(completed));
  if (observer->IsEnded()) {
    step->Unsubscribe();
  } else {
    observer->AddUpstream(step);
    SendTo(step);
  }
  return step;
}

Disposable RxStream::Subscribe(RxObserver::Next next) const {
  return Subscribe(std::move(next), nullptr, nullptr);
}

Disposable RxStream::Subscribe(RxObserver::Next next, RxObserver::Error error,
                               RxObserver::Completed completed) const {
  const auto observer =
      std::make_shared<RxObserver>(nullptr, std::move(next), std::move(error), std::move(completed));
  SendTo(observer);
  return Disposable::Of([weak = std::weak_ptr(observer)] {
    if (const auto subscribed = weak.lock()) subscribed->Unsubscribe();
  });
}

RxStream RxStream::Transform(Step step) const {
  return RxStream([source = *this, step = std::move(step)](const RxObserverPtr& observer) {
    source.SendTo(observer, step(observer));
  });
}

RxStream RxStream::Where(std::function<bool(const void* value)> predicate) const {
  return Transform([predicate = std::move(predicate)](const RxObserverPtr& observer) {
    return [observer, predicate](const void* value) {
      if (predicate(value)) observer->OnNext(value);
    };
  });
}

RxStream RxStream::Skip(int count) const {
  return Transform([count](const RxObserverPtr& observer) {
    return [observer, left = count](const void* value) mutable {
      if (left > 0) {
        --left;
      } else {
        observer->OnNext(value);
      }
    };
  });
}

RxStream RxStream::StartWith(Value value, const void* (*addressOf)(const Value&)) const {
  return RxStream([stream = *this, value = std::move(value), addressOf](const RxObserverPtr& observer) {
    observer->OnNext(addressOf(value));
    stream.SendTo(observer);
  });
}

namespace {

// The values that one subscription got from each source and hasn't used yet.
struct ReceivedValues {
  std::vector<std::vector<Value>> Values;
  std::vector<bool> IsCompleted;

  explicit ReceivedValues(std::size_t count) : Values(count), IsCompleted(count) {}

  bool HasAll() const {
    return std::ranges::none_of(Values, [](const auto& values) { return values.empty(); });
  }

  std::vector<Value> First() const {
    std::vector<Value> first;
    for (const auto& values : Values) first.push_back(values.front());
    return first;
  }

  bool IsAllCompleted() const { return std::ranges::find(IsCompleted, false) == IsCompleted.end(); }

  bool IsOneUsedUp() const {
    for (std::size_t i = 0; i < Values.size(); ++i) {
      if (IsCompleted[i] && Values[i].empty()) return true;
    }
    return false;
  }
};

// Subscribes to all sources in order. `use` is called after each value, `isOver` after each completion.
RxStream Combine(std::vector<CombinedStream> sources,
                 std::function<void(const RxObserverPtr&, ReceivedValues&)> use,
                 bool (ReceivedValues::*isOver)() const) {
  return RxStream([=](const RxObserverPtr& observer) {
    const auto received = std::make_shared<ReceivedValues>(sources.size());
    for (std::size_t i = 0; i < sources.size(); ++i) {
      sources[i].Values.SendTo(
          observer,
          [observer, received, use, i, copy = sources[i].Copy](const void* value) {
            received->Values[i].push_back(copy(value));
            use(observer, *received);
          },
          nullptr,
          [observer, received, isOver, i] {
            received->IsCompleted[i] = true;
            if (((*received).*isOver)()) observer->OnCompleted();
          });
    }
  });
}

}  // namespace

RxStream CombineLatestOf(std::vector<CombinedStream> sources, CombinedNext next) {
  return Combine(
      std::move(sources),
      [next = std::move(next)](const RxObserverPtr& observer, ReceivedValues& received) {
        for (auto& values : received.Values) {
          if (values.size() > 1) values.erase(values.begin());
        }
        if (received.HasAll()) next(observer, received.First());
      },
      &ReceivedValues::IsAllCompleted);
}

RxStream ZipOf(std::vector<CombinedStream> sources, CombinedNext next) {
  return Combine(
      std::move(sources),
      [next = std::move(next)](const RxObserverPtr& observer, ReceivedValues& received) {
        if (!received.HasAll()) return;
        const std::vector<Value> together = received.First();
        for (auto& values : received.Values) values.erase(values.begin());
        next(observer, together);
        if (received.IsOneUsedUp()) observer->OnCompleted();
      },
      &ReceivedValues::IsOneUsedUp);
}

RxObserver::Error ErrorHandler(std::function<void(const std::exception&)> handler) {
  if (!handler) return nullptr;
  return [handler = std::move(handler)](const std::exception_ptr& error) {
    try {
      std::rethrow_exception(error);
    } catch (const std::exception& exception) {
      handler(exception);
    }
  };
}

}  // namespace kelpo
