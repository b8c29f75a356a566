#pragma once

#include <tuple>
#include <type_traits>

#include "reactive/RxStream.h"

namespace kelpo {

// Calls a function with a value. A tuple is passed as separate arguments if the function doesn't accept it.
template <typename Function, typename T>
decltype(auto) CallWith(Function& function, const T& value) {
  if constexpr (std::is_invocable_v<Function&, const T&>) {
    return function(value);
  } else {
    return std::apply(function, value);
  }
}

// A stream of values that arrive over time:
//
//     When(profile->Rating)
//         .Where([](int rating) { return rating > 0; })
//         .Subscribe([this](int rating) { BattleRating = rating; })
//         .AddTo(_subscriptions);
//
// Each operator returns a new stream; nothing happens before Subscribe. A handler runs within the call that
// sends the value, and its exceptions reach the sender. The subscription ends when the Disposable that
// Subscribe returns is disposed, or its last copy is destroyed.
template <typename T>
class Observable {
 public:
  explicit Observable(RxStream stream) : _stream(std::move(stream)) {}

  template <typename Next>
  [[nodiscard]] Disposable Subscribe(Next onNext) const {
    return _stream.Subscribe(Receiver(std::move(onNext)));
  }

  // Without `onError`, an error is thrown from the call that sends it.
  template <typename Next>
  [[nodiscard]] Disposable Subscribe(Next onNext, std::function<void(const std::exception&)> onError,
                                     std::function<void()> onCompleted = nullptr) const {
    return _stream.Subscribe(Receiver(std::move(onNext)), ErrorHandler(std::move(onError)),
                             std::move(onCompleted));
  }

  template <typename Selector>
  auto Select(Selector selector) const {
    using Result = std::decay_t<decltype(CallWith(selector, std::declval<const T&>()))>;
    return Observable<Result>(_stream.Transform([selector](const RxObserverPtr& observer) {
      return [observer, selector](const void* value) mutable {
        const Result result = CallWith(selector, *static_cast<const T*>(value));
        observer->OnNext(&result);
      };
    }));
  }

  template <typename Predicate>
  Observable Where(Predicate predicate) const {
    return Observable(_stream.Where([predicate = std::move(predicate)](const void* value) mutable -> bool {
      return CallWith(predicate, *static_cast<const T*>(value));
    }));
  }

  Observable Skip(int count) const { return Observable(_stream.Skip(count)); }

  // Sends `value` first, then the values of this stream.
  Observable StartWith(T value) const {
    return Observable(_stream.StartWith(std::move(value),
                                        [](const Value& stored) -> const void* { return &stored.As<T>(); }));
  }

  const RxStream& AsStream() const { return _stream; }
  CombinedStream AsCombined() const {
    return {_stream, [](const void* value) { return Value(*static_cast<const T*>(value)); }};
  }

 private:
  template <typename Next>
  static auto Receiver(Next onNext) {
    return [onNext = std::move(onNext)](const void* value) mutable {
      CallWith(onNext, *static_cast<const T*>(value));
    };
  }

  RxStream _stream;
};

template <typename... T>
Observable<std::tuple<T...>> CombineStreams(RxStream (*combine)(std::vector<CombinedStream>, CombinedNext),
                                            const Observable<T>&... sources) {
  const auto next = []<std::size_t... I>(std::index_sequence<I...>) {
    return [](const RxObserverPtr& observer, const std::vector<Value>& values) {
      const std::tuple<T...> together(values[I].template As<T>()...);
      observer->OnNext(&together);
    };
  };
  return Observable<std::tuple<T...>>(
      combine({sources.AsCombined()...}, next(std::index_sequence_for<T...>())));
}

// Sends the latest value of each source whenever one of them sends a new one, once all have sent a value.
template <typename... T>
auto CombineLatest(const Observable<T>&... sources) {
  return CombineStreams(&CombineLatestOf, sources...);
}

// Sends the first values of all sources together, then the second ones, and so on.
template <typename... T>
auto Zip(const Observable<T>&... sources) {
  return CombineStreams(&ZipOf, sources...);
}

}  // namespace kelpo
