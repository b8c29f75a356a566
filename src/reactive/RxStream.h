#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "foundation/Value.h"
#include "reactive/RxObserver.h"

namespace kelpo {

// A stream of values of some type: the part of Observable<T> that doesn't depend on the type.
class RxStream {
 public:
  // Called for each subscription: starts sending to the observer.
  using Source = std::function<void(const RxObserverPtr& observer)>;
  // Returns the function that handles each value on its way to the observer, for one subscription.
  using Step = std::function<RxObserver::Next(const RxObserverPtr& observer)>;

  explicit RxStream(Source source);

  // Defined in the .cpp file to compile faster, as screens use thousands of these.
  RxStream(const RxStream&);
  RxStream(RxStream&&) noexcept;
  RxStream& operator=(const RxStream&);
  RxStream& operator=(RxStream&&) noexcept;
  ~RxStream();

  void SendTo(const RxObserverPtr& observer) const;

  // Puts an observer with these handlers in between and returns it. What has no handler is passed on.
  RxObserverPtr SendTo(const RxObserverPtr& observer, RxObserver::Next next,
                       RxObserver::Error error = nullptr, RxObserver::Completed completed = nullptr) const;

  Disposable Subscribe(RxObserver::Next next) const;
  Disposable Subscribe(RxObserver::Next next, RxObserver::Error error, RxObserver::Completed completed) const;

  RxStream Transform(Step step) const;
  RxStream Where(std::function<bool(const void* value)> predicate) const;
  RxStream Skip(int count) const;
  RxStream StartWith(Value value, const void* (*addressOf)(const Value&)) const;

 private:
  std::shared_ptr<const Source> _source;
};

// One of several streams that are combined, and the function that copies one of its values.
struct CombinedStream {
  RxStream Values;
  Value (*Copy)(const void* value);
};

// Sends a result that is made of one value of each stream.
using CombinedNext = std::function<void(const RxObserverPtr& observer, const std::vector<Value>& values)>;

RxStream CombineLatestOf(std::vector<CombinedStream> sources, CombinedNext next);
RxStream ZipOf(std::vector<CombinedStream> sources, CombinedNext next);

// Makes an error handler of a function that takes the exception itself.
RxObserver::Error ErrorHandler(std::function<void(const std::exception&)> handler);

}  // namespace kelpo
