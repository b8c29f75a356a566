#pragma once

#include <algorithm>
#include <deque>
#include <limits>
#include <optional>
#include <stdexcept>

#include "foundation/Equality.h"
#include "reactive/CompositeDisposable.h"
#include "reactive/RxOperators.h"
#include "reactive/Subject.h"

namespace kelpo {

// The values of one group, and the key that they share.
template <typename TKey, typename TElement>
class GroupedObservable : public Observable<TElement> {
 public:
  GroupedObservable(TKey key, const Observable<TElement>& elements)
      : Observable<TElement>(elements), _key(std::move(key)) {}
  const TKey& Key() const { return _key; }

 private:
  TKey _key;
};

template <typename T>
concept AnyStream = requires(const T& value) { value.AsStream(); };

// From `Min` to `Max` streams, followed by a function that combines their values.
template <int Min, int Max, typename... Arguments>
concept StreamsAndSelector = (int(AnyStream<Arguments>) + ... + 0) == int(sizeof...(Arguments)) - 1 &&
                             sizeof...(Arguments) > Min && sizeof...(Arguments) <= Max + 1;

struct NotImplemented {
  template <typename... Arguments>
  void operator()(const Arguments&...) const {
    throw std::logic_error("The method or operation is not implemented.");
  }
};

// All operators of reactive streams, under their usual names. RxExtensions::Rx() returns the facade. The most
// common operators are also in Observable.h, which compiles faster.
//
// Functions that take a value may also take its index: [](T value, int index). Each optional argument can be
// left out, also in the middle.
class RxFacade {
 public:
  template <typename T>
  Subject<T> CreateSubject() const {
    return {};
  }
  std::shared_ptr<CompositeDisposable> CreateCompositeDisposable() const {
    return std::make_shared<CompositeDisposable>();
  }

  // ---- Subscribing. Optional handlers: for an error, and for the completion.

  template <typename T>
  [[nodiscard]] Disposable Subscribe(const Observable<T>& source) const {
    return source.Subscribe([](const T&) {});
  }
  template <typename T, typename Next, typename... Handlers>
  [[nodiscard]] Disposable Subscribe(const Observable<T>& source, Next onNext, Handlers... handlers) const {
    return source.Subscribe(onNext, OptionFor<const std::exception&>(nullptr, handlers...),
                            OptionFor<>(nullptr, handlers...));
  }
  template <typename T, typename Next, typename... Handlers>
  Observable<T> Do(const Observable<T>& source, Next onNext, Handlers... handlers) const {
    return Observable<T>(kelpo::Do(
        source.AsStream(), [onNext](const void* value) { CallWith(onNext, *static_cast<const T*>(value)); },
        ErrorHandler(OptionFor<const std::exception&>(nullptr, handlers...)),
        OptionFor<>(nullptr, handlers...)));
  }
  template <typename T>
  Observable<T> Do(const Observable<T>& source, const Subject<T>& observer) const {
    return Observable<T>(kelpo::Do(
        source.AsStream(), [observer](const void* value) { observer.OnNext(*static_cast<const T*>(value)); },
        [observer](const std::exception_ptr& error) { observer.OnError(error); },
        [observer] { observer.OnCompleted(); }));
  }
  template <typename T>
  Observable<T> Finally(const Observable<T>& source, std::function<void()> action) const {
    return Observable<T>(kelpo::Finally(source.AsStream(), std::move(action)));
  }
  template <typename T>
  Observable<T> AsObservable(const Observable<T>& source) const {
    return source;
  }

  // ---- Choosing values

  template <typename T, typename Predicate>
  Observable<T> Where(const Observable<T>& source, Predicate predicate) const {
    return source.Where(WithIndex(predicate));
  }
  template <typename T>
  Observable<T> Skip(const Observable<T>& source, int count) const {
    return source.Skip(count);
  }
  template <typename T, typename Predicate>
  Observable<T> SkipWhile(const Observable<T>& source, Predicate predicate) const {
    return source.Where([isOver = false, predicate = WithIndex(predicate)](const T& value) mutable {
      isOver = isOver || !predicate(value);
      return isOver;
    });
  }
  template <typename T>
  Observable<T> Take(const Observable<T>& source, int count) const {
    return Observable<T>(kelpo::Take(source.AsStream(), count));
  }
  template <typename T, typename Predicate>
  Observable<T> TakeWhile(const Observable<T>& source, Predicate predicate) const {
    return Observable<T>(kelpo::TakeWhile(
        source.AsStream(), [predicate = WithIndex(predicate)](const void* value) mutable -> bool {
          return predicate(*static_cast<const T*>(value));
        }));
  }
  template <typename T>
  Observable<T> TakeLast(const Observable<T>& source, int count) const {
    return WithState<T>(
        source, std::deque<T>(),
        [count](const T& value, std::deque<T>& last, const auto&) {
          last.push_back(value);
          if (int(last.size()) > count) last.pop_front();
        },
        [](std::deque<T>& last, const auto& send) { std::ranges::for_each(last, send); });
  }
  template <typename T>
  Observable<T> IgnoreElements(const Observable<T>& source) const {
    return source.Where([](const T&) { return false; });
  }
  // Options: a function that returns the key to compare, and a comparison of keys.
  template <typename T, typename... Options>
  Observable<T> DistinctUntilChanged(const Observable<T>& source, Options... options) const {
    return DistinctFrom(1, source, options...);
  }
  template <typename T, typename... Options>
  Observable<T> Distinct(const Observable<T>& source, Options... options) const {
    return DistinctFrom(std::numeric_limits<std::size_t>::max(), source, options...);
  }
  template <typename T>
  Observable<T> OfType(const Observable<Value>& source) const {
    return Cast<T>(source.Where([](const Value& value) { return value.Is<T>(); }));
  }

  // ---- Making other values

  template <typename T, typename Selector>
  auto Select(const Observable<T>& source, Selector selector) const {
    return source.Select(WithIndex(selector));
  }
  template <typename T>
  Observable<T> Cast(const Observable<Value>& source) const {
    return source.Select([](const Value& value) { return value.As<T>(); });
  }
  template <typename T>
  Observable<T> StartWith(const Observable<T>& source, std::vector<T> values) const {
    return Observable<T>(
        RxStream([values = std::move(values), stream = source.AsStream()](const RxObserverPtr& observer) {
          for (const T& value : values) observer->OnNext(&value);
          stream.SendTo(observer);
        }));
  }
  template <typename T>
  Observable<T> DefaultIfEmpty(const Observable<T>& source, T defaultValue = T()) const {
    return WithState<T>(
        source, true,
        [](const T& value, bool& isEmpty, const auto& send) {
          isEmpty = false;
          send(value);
        },
        [defaultValue](bool& isEmpty, const auto& send) {
          if (isEmpty) send(defaultValue);
        });
  }
  template <typename T, typename Accumulate, typename Accumulator>
  Observable<Accumulate> Scan(const Observable<T>& source, Accumulate seed, Accumulator accumulator) const {
    return source.Select(
        [seed, accumulator](const T& value) mutable { return seed = accumulator(seed, value); });
  }
  template <typename T, typename Accumulator>
  Observable<T> Scan(const Observable<T>& source, Accumulator accumulator) const {
    return source.Select([sum = std::optional<T>(), accumulator](const T& value) mutable {
      sum = sum ? accumulator(*sum, value) : value;
      return *sum;
    });
  }
  // Sends lists of `count` values. A new list starts with every `skip`-th value; by default, when the last
  // one is full.
  template <typename T>
  Observable<std::vector<T>> Buffer(const Observable<T>& source, int count, int skip = 0) const {
    struct Lists {
      std::deque<std::vector<T>> Open;
      int Index = 0;
    };
    return WithState<std::vector<T>>(
        source, Lists(),
        [count, every = skip > 0 ? skip : count](const T& value, Lists& lists, const auto& send) {
          if (lists.Index++ % every == 0) lists.Open.emplace_back();
          for (auto& list : lists.Open) list.push_back(value);
          if (lists.Open.empty() || int(lists.Open.front().size()) < count) return;
          const std::vector<T> full = std::move(lists.Open.front());
          lists.Open.pop_front();
          send(full);
        },
        [](Lists& lists, const auto& send) { std::ranges::for_each(lists.Open, send); });
  }
  template <typename T, typename TBoundary>
  Observable<std::vector<T>> Buffer(const Observable<T>& source,
                                    const Observable<TBoundary>& boundaries) const {
    using List = std::vector<T>;
    return Observable<List>(RxStream([=](const RxObserverPtr& observer) {
      const auto list = std::make_shared<List>();
      const auto flush = [=] {
        const List full = std::exchange(*list, {});
        observer->OnNext(&full);
      };
      const auto end = [=] {
        flush();
        observer->OnCompleted();
      };
      source.AsStream().SendTo(
          observer, [list](const void* value) { list->push_back(*static_cast<const T*>(value)); }, nullptr,
          end);
      boundaries.AsStream().SendTo(observer, [flush](const void*) { flush(); }, nullptr, end);
    }));
  }
  // Options: a function that returns what to send of a value, the expected number of groups (without effect),
  // and a comparison of keys.
  template <typename T, typename KeySelector, typename... Options>
  auto GroupBy(const Observable<T>& source, KeySelector keySelector, Options... options) const {
    const auto elementOf = OptionFor<const T&>(std::identity(), options...);
    using Key = std::decay_t<std::invoke_result_t<KeySelector&, const T&>>;
    using Element = std::decay_t<std::invoke_result_t<decltype(elementOf)&, const T&>>;
    using Group = GroupedObservable<Key, Element>;
    const auto isEqual = OptionFor<const Key&, const Key&>(&ExactEqual<Key>, options...);

    return Observable<Group>(RxStream([=](const RxObserverPtr& observer) {
      const auto groups = std::make_shared<std::vector<std::pair<Key, Subject<Element>>>>();
      source.AsStream().SendTo(
          observer,
          [=](const void* address) {
            const T& value = *static_cast<const T*>(address);
            const Key key = keySelector(value);
            auto found =
                std::ranges::find_if(*groups, [&](const auto& group) { return isEqual(group.first, key); });
            const bool isNew = found == groups->end();
            if (isNew) found = groups->insert(found, {key, Subject<Element>()});
            const Subject<Element> elements = found->second;
            if (isNew) {
              const Group group(key, elements);
              observer->OnNext(&group);
            }
            elements.OnNext(elementOf(value));
          },
          [=](const std::exception_ptr& error) {
            for (const auto& group : std::vector(*groups)) group.second.OnError(error);
            observer->OnError(error);
          },
          [=] {
            for (const auto& group : std::vector(*groups)) group.second.OnCompleted();
            observer->OnCompleted();
          });
    }));
  }

  // ---- Several streams

  template <typename T>
  Observable<T> Amb(const Observable<T>& first, const Observable<T>& second) const {
    return Observable<T>(kelpo::Amb(first.AsStream(), second.AsStream()));
  }
  template <typename... Arguments>
    requires StreamsAndSelector<2, 7, Arguments...>
  auto CombineLatest(const Arguments&... arguments) const {
    return WithSelector([](const auto&... sources) { return kelpo::CombineLatest(sources...); },
                        arguments...);
  }
  template <typename T>
  Observable<std::vector<T>> CombineLatest(const std::vector<Observable<T>>& sources) const {
    return AsLists(&CombineLatestOf, sources);
  }
  template <typename... Arguments>
    requires StreamsAndSelector<2, 7, Arguments...>
  auto Zip(const Arguments&... arguments) const {
    return WithSelector([](const auto&... sources) { return kelpo::Zip(sources...); }, arguments...);
  }
  template <typename T>
  Observable<std::vector<T>> Zip(const std::vector<Observable<T>>& sources) const {
    return AsLists(&ZipOf, sources);
  }
  template <typename TFirst, typename TSecond, typename Selector>
  auto WithLatestFrom(const Observable<TFirst>& first, const Observable<TSecond>& second,
                      Selector selector) const {
    using Result = std::decay_t<std::invoke_result_t<Selector&, const TFirst&, const TSecond&>>;
    return Observable<Result>(RxStream([=](const RxObserverPtr& observer) {
      const auto latest = std::make_shared<std::optional<TSecond>>();
      second.AsStream().SendTo(
          observer, [latest](const void* value) { *latest = *static_cast<const TSecond*>(value); }, nullptr,
          [] {});
      first.AsStream().SendTo(observer, [=](const void* value) {
        if (!*latest) return;
        const Result result = selector(*static_cast<const TFirst*>(value), **latest);
        observer->OnNext(&result);
      });
    }));
  }

  template <typename T>
  Observable<T> Concat(const Observable<Observable<T>>& sources) const {
    return Merge(sources, 1);
  }
  template <typename T>
  Observable<T> Concat(const std::vector<Observable<T>>& sources) const {
    return Merge(sources, 1);
  }
  template <typename T>
  Observable<T> Concat(const Observable<T>& first, const Observable<T>& second) const {
    return Merge(std::vector{first, second}, 1);
  }
  template <typename T>
  Observable<T> Merge(const Observable<Observable<T>>& sources, int maxConcurrent = Unlimited) const {
    return Observable<T>(MergeStreams(StreamsIn(sources), maxConcurrent));
  }
  template <typename T>
  Observable<T> Merge(const std::vector<Observable<T>>& sources, int maxConcurrent = Unlimited) const {
    return Observable<T>(MergeStreams(StreamOf(StreamsIn(sources)), maxConcurrent));
  }
  template <typename T>
  Observable<T> Merge(const Observable<T>& first, const Observable<T>& second) const {
    return Merge(std::vector{first, second});
  }
  template <typename T>
  Observable<T> Switch(const Observable<Observable<T>>& sources) const {
    return Observable<T>(SwitchStreams(StreamsIn(sources)));
  }
  template <typename T, typename TOther>
  Observable<T> SkipUntil(const Observable<T>& source, const Observable<TOther>& other) const {
    return Observable<T>(kelpo::SkipUntil(source.AsStream(), other.AsStream()));
  }
  template <typename T, typename TOther>
  Observable<T> TakeUntil(const Observable<T>& source, const Observable<TOther>& other) const {
    return Observable<T>(kelpo::TakeUntil(source.AsStream(), other.AsStream()));
  }

  // `selector` makes a stream or a list of every value. `resultSelector` gets the value and one item of that,
  // or both with their indexes: (value, index, item, itemIndex).
  template <typename T, typename Selector, typename ResultSelector>
  auto SelectMany(const Observable<T>& source, Selector selector, ResultSelector resultSelector) const {
    return Merge(source.Select([selector, resultSelector, index = 0](const T& value) mutable {
      const int position = index++;
      return ItemsOf(CallAt(selector, value, position))
          .Select([resultSelector, value, position, itemIndex = 0](const auto& item) mutable {
            if constexpr (std::is_invocable_v<ResultSelector&, const T&, int, decltype(item), int>) {
              return resultSelector(value, position, item, itemIndex++);
            } else {
              return resultSelector(value, item);
            }
          });
    }));
  }
  template <typename T, typename Selector>
    requires(!AnyStream<Selector>)
  auto SelectMany(const Observable<T>& source, Selector selector) const {
    return SelectMany(source, selector, [](const T&, const auto& item) { return item; });
  }
  template <typename T, typename TOther>
  Observable<TOther> SelectMany(const Observable<T>& source, const Observable<TOther>& other) const {
    return SelectMany(source, [other](const T&) { return other; });
  }

  // ---- Continuing after an error or the end

  template <typename TException, typename T, typename Handler>
  Observable<T> Catch(const Observable<T>& source, Handler handler) const {
    return Observable<T>(kelpo::Catch(source.AsStream(),
                                      [handler](const std::exception_ptr& error) -> std::optional<RxStream> {
                                        try {
                                          std::rethrow_exception(error);
                                        } catch (const TException& exception) {
                                          return handler(exception).AsStream();
                                        } catch (...) {
                                          return std::nullopt;
                                        }
                                      }));
  }
  template <typename T>
  Observable<T> Catch(const std::vector<Observable<T>>& sources) const {
    RxStream result = sources.empty() ? StreamOf({}) : sources.back().AsStream();
    for (std::size_t i = sources.size(); i-- > 1;) {
      result =
          kelpo::Catch(sources[i - 1].AsStream(), [result](const std::exception_ptr&) { return result; });
    }
    return Observable<T>(result);
  }
  template <typename T>
  Observable<T> Repeat(const Observable<T>& source) const {
    return Observable<T>(kelpo::Repeat(source.AsStream()));
  }
  template <typename T>
  Observable<T> Retry(const Observable<T>& source, int retryCount = Unlimited) const {
    return Observable<T>(kelpo::Retry(source.AsStream(), retryCount));
  }

  // ---- Not implemented: these operators, and some forms of those above, throw when called.

  static constexpr NotImplemented Append{}, GroupByUntil{}, GroupJoin{}, Join{}, OnErrorResumeNext{},
      Prepend{}, RepeatWhen{}, RetryWhen{}, SkipLast{}, TakeLastBuffer{}, Window{};

  template <typename T>
  void Amb(const std::vector<Observable<T>>&) const {
    NotImplemented()();
  }
  template <typename T, std::invocable ClosingSelector>
  void Buffer(const Observable<T>&, const ClosingSelector&) const {
    NotImplemented()();
  }
  template <typename T, AnyStream Openings, typename ClosingSelector>
  void Buffer(const Observable<T>&, const Openings&, const ClosingSelector&) const {
    NotImplemented()();
  }
  template <typename T>
  void Catch(const Observable<T>&, const Observable<T>&) const {
    NotImplemented()();
  }
  template <typename... Arguments>
    requires StreamsAndSelector<8, 16, Arguments...>
  void CombineLatest(const Arguments&...) const {
    NotImplemented()();
  }
  template <typename T, typename Selector>
  void CombineLatest(const std::vector<Observable<T>>&, const Selector&) const {
    NotImplemented()();
  }
  template <typename T>
  void Repeat(const Observable<T>&, int) const {
    NotImplemented()();
  }
  template <typename T, typename Next, typename Error, typename Completed>
  void SelectMany(const Observable<T>&, const Next&, const Error&, const Completed&) const {
    NotImplemented()();
  }
  template <typename T, std::predicate<const T&> Predicate>
  void TakeUntil(const Observable<T>&, const Predicate&) const {
    NotImplemented()();
  }
  template <typename... Arguments>
    requires StreamsAndSelector<8, 16, Arguments...>
  void Zip(const Arguments&...) const {
    NotImplemented()();
  }
  template <typename T, typename Selector>
  void Zip(const std::vector<Observable<T>>&, const Selector&) const {
    NotImplemented()();
  }
  template <typename T, typename TOther, typename Selector>
  void Zip(const Observable<T>&, const std::vector<TOther>&, const Selector&) const {
    NotImplemented()();
  }

 private:
  static constexpr int Unlimited = std::numeric_limits<int>::max();

  // Returns the first option that can be called with such arguments, or else `otherwise`.
  template <typename... Arguments, typename Default>
  static auto OptionFor(Default otherwise) {
    return otherwise;
  }
  template <typename... Arguments, typename Default, typename Option, typename... Options>
  static auto OptionFor(Default otherwise, Option option, Options... options) {
    if constexpr (std::is_invocable_v<Option&, Arguments...>) {
      return option;
    } else {
      return OptionFor<Arguments...>(otherwise, options...);
    }
  }

  template <typename Function, typename T>
  static decltype(auto) CallAt(Function& function, const T& value, int index) {
    if constexpr (std::is_invocable_v<Function&, const T&, int>) {
      return function(value, index);
    } else {
      return CallWith(function, value);
    }
  }
  template <typename Function>
  static auto WithIndex(Function function) {
    return [function, index = 0](const auto& value) mutable { return CallAt(function, value, index++); };
  }

  // Makes an operator that keeps a state for each subscription. `next` gets each value, the state, and a
  // function that sends a result; at the end of the source, `end` gets the state and that function.
  template <typename TResult, typename T, typename TState, typename Next, typename End>
  static Observable<TResult> WithState(const Observable<T>& source, TState initial, Next next, End end) {
    return Observable<TResult>(RxStream([=](const RxObserverPtr& observer) {
      const auto state = std::make_shared<TState>(initial);
      const auto send = [observer](const TResult& result) { observer->OnNext(&result); };
      source.AsStream().SendTo(
          observer, [=](const void* value) { next(*static_cast<const T*>(value), *state, send); }, nullptr,
          [=] {
            end(*state, send);
            observer->OnCompleted();
          });
    }));
  }

  // Drops each value that equals one of the last `memory` values that weren't dropped.
  template <typename T, typename... Options>
  static Observable<T> DistinctFrom(std::size_t memory, const Observable<T>& source, Options... options) {
    const auto keyOf = OptionFor<const T&>(std::identity(), options...);
    using Key = std::decay_t<std::invoke_result_t<decltype(keyOf)&, const T&>>;
    const auto isEqual = OptionFor<const Key&, const Key&>(&ExactEqual<Key>, options...);
    return source.Where([=, seen = std::deque<Key>()](const T& value) mutable {
      const Key key = keyOf(value);
      if (std::ranges::any_of(seen, [&](const Key& other) { return isEqual(other, key); })) return false;
      if (seen.size() == memory) seen.pop_front();
      seen.push_back(key);
      return true;
    });
  }

  template <typename Combine, typename... Arguments>
  static auto WithSelector(Combine combine, const Arguments&... arguments) {
    const auto all = std::tie(arguments...);
    return [&]<std::size_t... I>(std::index_sequence<I...>) {
      return combine(std::get<I>(all)...).Select(std::get<sizeof...(I)>(all));
    }(std::make_index_sequence<sizeof...(Arguments) - 1>());
  }
  template <typename T>
  static Observable<std::vector<T>> AsLists(RxStream (*combine)(std::vector<CombinedStream>, CombinedNext),
                                            const std::vector<Observable<T>>& sources) {
    std::vector<CombinedStream> streams;
    for (const auto& source : sources) streams.push_back(source.AsCombined());
    return Observable<std::vector<T>>(
        combine(std::move(streams), [](const RxObserverPtr& observer, const std::vector<Value>& values) {
          std::vector<T> list;
          for (const Value& value : values) list.push_back(value.As<T>());
          observer->OnNext(&list);
        }));
  }

  template <typename T>
  static RxStream StreamsIn(const Observable<Observable<T>>& sources) {
    return sources.Select([](const Observable<T>& source) { return source.AsStream(); }).AsStream();
  }
  template <typename T>
  static std::vector<RxStream> StreamsIn(const std::vector<Observable<T>>& sources) {
    std::vector<RxStream> streams;
    for (const auto& source : sources) streams.push_back(source.AsStream());
    return streams;
  }

  template <typename T>
  static Observable<T> ItemsOf(const Observable<T>& items) {
    return items;
  }
  template <typename T>
  static Observable<T> ItemsOf(const std::vector<T>& items) {
    return RxFacade().StartWith(Observable<T>(StreamOf({})), items);
  }
};

}  // namespace kelpo
