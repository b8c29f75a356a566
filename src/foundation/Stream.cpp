#include "foundation/Stream.h"

#include <algorithm>
#include <utility>

namespace kelpo {

Stream::Stream(Source source) : _source(std::make_shared<const Source>(std::move(source))) {}
Stream::Stream(const Stream&) = default;
Stream::Stream(Stream&&) noexcept = default;
Stream& Stream::operator=(const Stream&) = default;
Stream& Stream::operator=(Stream&&) noexcept = default;
Stream::~Stream() = default;

Disposable Stream::Subscribe(Observer::Next next) const {
  return Subscribe(std::move(next), nullptr, nullptr);
}

Disposable Stream::Subscribe(Observer::Next next, Observer::Error error,
                             Observer::Completed completed) const {
  const auto observer = std::make_shared<Observer>(std::move(next), std::move(error), std::move(completed));
  Feed(observer);
  return Disposable::Of([weak = std::weak_ptr(observer)] {
    if (const auto subscribed = weak.lock()) subscribed->Leave();
  });
}

Stream Stream::Through(Step step) const {
  return Stream([source = *this, step = std::move(step)](const ObserverPtr& observer) {
    observer->Owns(source.Subscribe(
        step(observer), [observer](const std::exception_ptr& error) { observer->OnError(error); },
        [observer] { observer->OnCompleted(); }));
  });
}

Stream Stream::Where(std::function<bool(const void* value)> predicate) const {
  return Through([predicate = std::move(predicate)](const ObserverPtr& observer) {
    return [observer, predicate](const void* value) {
      if (predicate(value)) observer->OnNext(value);
    };
  });
}

Stream Stream::Skip(int count) const {
  return Through([count](const ObserverPtr& observer) {
    return [observer, left = count](const void* value) mutable {
      if (left > 0) {
        --left;
      } else {
        observer->OnNext(value);
      }
    };
  });
}

Stream Stream::StartWith(Value value, const void* (*addressOf)(const Value&)) const {
  return Stream([stream = *this, value = std::move(value), addressOf](const ObserverPtr& observer) {
    observer->OnNext(addressOf(value));
    stream.Feed(observer);
  });
}

namespace {

// What one subscription has heard from each source and not yet used up.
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
Stream Combine(std::vector<CombinedStream> sources, std::function<void(const ObserverPtr&, Heard&)> use,
               bool (Heard::*isOver)() const) {
  return Stream([=](const ObserverPtr& observer) {
    const auto heard = std::make_shared<Heard>(sources.size());
    for (std::size_t i = 0; i < sources.size(); ++i) {
      observer->Owns(sources[i].Values.Subscribe(
          [observer, heard, use, i, keep = sources[i].Keep](const void* value) {
            heard->Values[i].push_back(keep(value));
            use(observer, *heard);
          },
          [observer](const std::exception_ptr& error) { observer->OnError(error); },
          [observer, heard, isOver, i] {
            heard->IsCompleted[i] = true;
            if (((*heard).*isOver)()) observer->OnCompleted();
          }));
    }
  });
}

}  // namespace

Stream CombineLatestOf(std::vector<CombinedStream> sources, CombinedNext next) {
  return Combine(
      std::move(sources),
      [next = std::move(next)](const ObserverPtr& observer, Heard& heard) {
        for (auto& values : heard.Values) {
          if (values.size() > 1) values.erase(values.begin());
        }
        if (heard.HasAll()) next(observer, heard.First());
      },
      &Heard::IsAllCompleted);
}

Stream ZipOf(std::vector<CombinedStream> sources, CombinedNext next) {
  return Combine(
      std::move(sources),
      [next = std::move(next)](const ObserverPtr& observer, Heard& heard) {
        if (!heard.HasAll()) return;
        const std::vector<Value> together = heard.First();
        for (auto& values : heard.Values) values.erase(values.begin());
        next(observer, together);
        if (heard.IsOneUsedUp()) observer->OnCompleted();
      },
      &Heard::IsOneUsedUp);
}

Observer::Error ErrorHandler(std::function<void(const std::exception&)> handler) {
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
