#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "reactive/RxStream.h"

namespace kelpo {

// The operators that never look at a value. In a stream of streams, each value is a RxStream.

// These streams, one after the other, and then the end.
RxStream StreamOf(std::vector<RxStream> streams);

// All inner streams as they come, at most so many at a time: with one, each waits for the one before.
RxStream MergeStreams(const RxStream& streams, int maxConcurrent);

// Only the latest inner stream.
RxStream SwitchStreams(const RxStream& streams);

// Whichever sends something first.
RxStream Amb(const RxStream& first, const RxStream& second);

RxStream SkipUntil(const RxStream& source, const RxStream& other);
RxStream TakeUntil(const RxStream& source, const RxStream& other);
RxStream Take(const RxStream& source, int count);
RxStream TakeWhile(const RxStream& source, std::function<bool(const void* value)> predicate);

// After an error, goes on with what the handler gives for it; none: the error goes on.
RxStream Catch(const RxStream& source,
               std::function<std::optional<RxStream>(const std::exception_ptr& error)> handler);

// Subscribes again each time the source has completed.
RxStream Repeat(const RxStream& source);

// Subscribes again after an error, until it has subscribed so many times in all.
RxStream Retry(const RxStream& source, int count);

RxStream Do(const RxStream& source, RxObserver::Next next, RxObserver::Error error,
            RxObserver::Completed completed);
RxStream Finally(const RxStream& source, std::function<void()> action);

}  // namespace kelpo
