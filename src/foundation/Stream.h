#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "foundation/Observer.h"
#include "foundation/Value.h"

namespace kelpo {

// A stream of values of some type: the part of Observable<T> that never looks at them.
class Stream {
 public:
  // Starts to feed an observer.
  using Source = std::function<void(const ObserverPtr& observer)>;
  // Makes, for one subscription, what happens to each value on its way to the observer.
  using Step = std::function<Observer::Next(const ObserverPtr& observer)>;

  explicit Stream(Source source);

  // Written out elsewhere: screens make thousands of streams, and should compile fast.
  Stream(const Stream&);
  Stream(Stream&&) noexcept;
  Stream& operator=(const Stream&);
  Stream& operator=(Stream&&) noexcept;
  ~Stream();

  void Feed(const ObserverPtr& observer) const {
    if (!observer->IsEnded()) (*_source)(observer);
  }
  Disposable Subscribe(Observer::Next next) const;
  Disposable Subscribe(Observer::Next next, Observer::Error error, Observer::Completed completed) const;

  Stream Through(Step step) const;
  Stream Where(std::function<bool(const void* value)> predicate) const;
  Stream Skip(int count) const;
  Stream StartWith(Value value, const void* (*addressOf)(const Value&)) const;

 private:
  std::shared_ptr<const Source> _source;
};

// One of several streams that are combined, and how to keep a value of it.
struct CombinedStream {
  Stream Values;
  Value (*Keep)(const void* value);
};

// Sends on one value of every stream.
using CombinedNext = std::function<void(const ObserverPtr& observer, const std::vector<Value>& values)>;

Stream CombineLatestOf(std::vector<CombinedStream> sources, CombinedNext next);
Stream ZipOf(std::vector<CombinedStream> sources, CombinedNext next);

// For a handler that only wants to look at the error.
Observer::Error ErrorHandler(std::function<void(const std::exception&)> handler);

}  // namespace kelpo
