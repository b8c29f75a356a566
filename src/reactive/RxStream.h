#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "foundation/Value.h"
#include "reactive/RxObserver.h"

namespace kelpo {

// A stream of values of some type: the part of Observable<T> that never looks at them.
class RxStream {
 public:
  // Starts to feed an observer.
  using Source = std::function<void(const RxObserverPtr& observer)>;
  // Makes, for one subscription, what happens to each value on its way to the observer.
  using Step = std::function<RxObserver::Next(const RxObserverPtr& observer)>;

  explicit RxStream(Source source);

  // Written out elsewhere: screens make thousands of streams, and should compile fast.
  RxStream(const RxStream&);
  RxStream(RxStream&&) noexcept;
  RxStream& operator=(const RxStream&);
  RxStream& operator=(RxStream&&) noexcept;
  ~RxStream();

  void Feed(const RxObserverPtr& observer) const;

  // Feeds it through a step with handlers of its own. What has no handler goes straight on.
  RxObserverPtr Feed(const RxObserverPtr& observer, RxObserver::Next next, RxObserver::Error error = nullptr,
                     RxObserver::Completed completed = nullptr) const;

  Disposable Subscribe(RxObserver::Next next) const;
  Disposable Subscribe(RxObserver::Next next, RxObserver::Error error, RxObserver::Completed completed) const;

  RxStream Through(Step step) const;
  RxStream Where(std::function<bool(const void* value)> predicate) const;
  RxStream Skip(int count) const;
  RxStream StartWith(Value value, const void* (*addressOf)(const Value&)) const;

 private:
  std::shared_ptr<const Source> _source;
};

// One of several streams that are combined, and how to keep a value of it.
struct CombinedStream {
  RxStream Values;
  Value (*Keep)(const void* value);
};

// Sends on one value of every stream.
using CombinedNext = std::function<void(const RxObserverPtr& observer, const std::vector<Value>& values)>;

RxStream CombineLatestOf(std::vector<CombinedStream> sources, CombinedNext next);
RxStream ZipOf(std::vector<CombinedStream> sources, CombinedNext next);

// For a handler that only wants to look at the error.
RxObserver::Error ErrorHandler(std::function<void(const std::exception&)> handler);

}  // namespace kelpo
