#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "reactive/RxStream.h"

namespace kelpo {

// Operators that don't depend on the type of the values. In a stream of streams, the values are RxStreams.

// Sends these streams as values, one after the other, and completes.
RxStream StreamOf(std::vector<RxStream> streams);

// Sends the values of all inner streams, subscribing to at most `maxConcurrent` at a time. With 1, each
// stream waits for the end of the previous one.
RxStream MergeStreams(const RxStream& streams, int maxConcurrent);

// Sends only the values of the latest inner stream.
RxStream SwitchStreams(const RxStream& streams);

// Follows the source that sends something first, and ignores the other one.
RxStream Amb(const RxStream& first, const RxStream& second);

RxStream SkipUntil(const RxStream& source, const RxStream& other);
RxStream TakeUntil(const RxStream& source, const RxStream& other);
RxStream Take(const RxStream& source, int count);
RxStream TakeWhile(const RxStream& source, std::function<bool(const void* value)> predicate);

// After an error, continues with the stream that the handler returns; if there is none, sends the error.
RxStream Catch(const RxStream& source,
               std::function<std::optional<RxStream>(const std::exception_ptr& error)> handler);

// Subscribes again each time the source has completed.
RxStream Repeat(const RxStream& source);

// Subscribes again after an error, but `count` times in all at most; then it sends the error.
RxStream Retry(const RxStream& source, int count);

RxStream Do(const RxStream& source, RxObserver::Next next, RxObserver::Error error,
            RxObserver::Completed completed);
RxStream Finally(const RxStream& source, std::function<void()> action);

}  // namespace kelpo
