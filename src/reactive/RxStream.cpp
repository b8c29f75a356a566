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

void RxStream::Feed(const RxObserverPtr& observer) const {
  if (!observer->IsEnded()) (*_source)(observer);
}

RxObserverPtr RxStream::Feed(const RxObserverPtr& observer, RxObserver::Next next, RxObserver::Error error,
                             RxObserver::Completed completed) const {
  auto step = std::make_shared<RxObserver>(observer, std::move(next), std::move(error), std::move(completed));
  if (observer->IsEnded()) {
    step->Leave();
  } else {
    observer->IsFedBy(step);
    Feed(step);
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
  Feed(observer);
  return Disposable::Of([weak = std::weak_ptr(observer)] {
    if (const auto subscribed = weak.lock()) subscribed->Leave();
  });
}

RxStream RxStream::Through(Step step) const {
  return RxStream([source = *this, step = std::move(step)](const RxObserverPtr& observer) {
    source.Feed(observer, step(observer));
  });
}

RxStream RxStream::Where(std::function<bool(const void* value)> predicate) const {
  return Through([predicate = std::move(predicate)](const RxObserverPtr& observer) {
    return [observer, predicate](const void* value) {
      if (predicate(value)) observer->OnNext(value);
    };
  });
}

RxStream RxStream::Skip(int count) const {
  return Through([count](const RxObserverPtr& observer) {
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
    stream.Feed(observer);
  });
}

namespace {

// The values that one subscription got from each source and hasn't used yet.
struct Heard {
  std::vector<std::vector<Value>> Values;
  std::vector<bool> IsCompleted;

  explicit Heard(std::size_t count) : Values(count), IsCompleted(count) {}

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
RxStream Combine(std::vector<CombinedStream> sources, std::function<void(const RxObserverPtr&, Heard&)> use,
                 bool (Heard::*isOver)() const) {
  return RxStream([=](const RxObserverPtr& observer) {
    const auto heard = std::make_shared<Heard>(sources.size());
    for (std::size_t i = 0; i < sources.size(); ++i) {
      sources[i].Values.Feed(
          observer,
          [observer, heard, use, i, keep = sources[i].Keep](const void* value) {
            heard->Values[i].push_back(keep(value));
            use(observer, *heard);
          },
          nullptr,
          [observer, heard, isOver, i] {
            heard->IsCompleted[i] = true;
            if (((*heard).*isOver)()) observer->OnCompleted();
          });
    }
  });
}

}  // namespace

RxStream CombineLatestOf(std::vector<CombinedStream> sources, CombinedNext next) {
  return Combine(
      std::move(sources),
      [next = std::move(next)](const RxObserverPtr& observer, Heard& heard) {
        for (auto& values : heard.Values) {
          if (values.size() > 1) values.erase(values.begin());
        }
        if (heard.HasAll()) next(observer, heard.First());
      },
      &Heard::IsAllCompleted);
}

RxStream ZipOf(std::vector<CombinedStream> sources, CombinedNext next) {
  return Combine(
      std::move(sources),
      [next = std::move(next)](const RxObserverPtr& observer, Heard& heard) {
        if (!heard.HasAll()) return;
        const std::vector<Value> together = heard.First();
        for (auto& values : heard.Values) values.erase(values.begin());
        next(observer, together);
        if (heard.IsOneUsedUp()) observer->OnCompleted();
      },
      &Heard::IsOneUsedUp);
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
