#include <gtest/gtest.h>

#include <string>

#include "reactive/Reactive.h"
#include "reactive/RxExtensions.h"
#include "reactive/RxFacade.h"

namespace kelpo {
namespace {

std::string Text(int value) { return std::to_string(value); }
std::string Text(const std::vector<int>& values) {
  std::string text = "[";
  for (int value : values) text += Text(value);
  return text + "]";
}

// Two streams of digits, and a log of what an operator makes of them.
struct Scene {
  RxFacade rx;
  Subject<int> a;
  Subject<int> b;
  std::string log;
  CompositeDisposable subscriptions;

  template <typename T>
  void Hear(const Observable<T>& stream) {
    rx.Subscribe(
          stream, [this](const T& value) { log += Text(value) + " "; },
          [this](const std::exception& error) { log += error.what(); }, [this] { log += "|"; })
        .AddTo(subscriptions);
  }

  // "a1 b2 a| b!": a sends 1, b sends 2, a completes, b fails.
  void Play(const std::string& script) {
    for (std::size_t i = 0; i + 1 < script.size(); i += 3) {
      const Subject<int>& subject = script[i] == 'a' ? a : b;
      const char what = script[i + 1];
      if (what == '|') {
        subject.OnCompleted();
      } else if (what == '!') {
        subject.OnError(std::make_exception_ptr(std::runtime_error("!")));
      } else {
        subject.OnNext(what - '0');
      }
    }
  }
};

struct Case {
  const char* name;
  const char* script;
  void (*hear)(Scene&);
  const char* heard;
};

int Sum(int x, int y) { return x + y; }
int Tens(int x, int y) { return 10 * x + y; }
bool IsSmall(int x) { return x < 3; }
bool IsEarly(int, int index) { return index < 2; }
int Half(int x) { return x / 2; }
bool IsSameParity(int x, int y) { return x % 2 == y % 2; }
std::vector<int> Twice(int x) { return {x, x}; }

using IntStream = Observable<int>;

const Case cases[] = {
    {"Amb", "b1 a2 b3 b|", [](Scene& s) { s.Hear(s.rx.Amb(s.a, s.b)); }, "1 3 |"},
    {"AsObservable", "a1 a|", [](Scene& s) { s.Hear(s.rx.AsObservable(s.a)); }, "1 |"},
    {"Buffer by boundaries", "a1 a2 b0 a3 a|", [](Scene& s) { s.Hear(s.rx.Buffer(s.a, s.b)); }, "[12] [3] |"},
    {"Buffer by count", "a1 a2 a3 a|", [](Scene& s) { s.Hear(s.rx.Buffer(s.a, 2)); }, "[12] [3] |"},
    {"Buffer overlapping", "a1 a2 a3 a|", [](Scene& s) { s.Hear(s.rx.Buffer(s.a, 2, 1)); },
     "[12] [23] [3] |"},
    {"Buffer with gaps", "a1 a2 a3 a4 a|", [](Scene& s) { s.Hear(s.rx.Buffer(s.a, 1, 2)); }, "[1] [3] |"},
    {"Catch with a handler", "a1 a! b2",
     [](Scene& s) { s.Hear(s.rx.Catch<std::runtime_error>(s.a, [&s](const auto&) { return s.b; })); },
     "1 2 "},
    {"Catch another error", "a1 a! b2",
     [](Scene& s) { s.Hear(s.rx.Catch<std::bad_alloc>(s.a, [&s](const auto&) { return s.b; })); }, "1 !"},
    {"Catch in a list", "a1 a! b2 b!", [](Scene& s) { s.Hear(s.rx.Catch(std::vector<IntStream>{s.a, s.b})); },
     "1 2 !"},
    {"CombineLatest", "a1 b2 b3 a| a4 b4 b|", [](Scene& s) { s.Hear(s.rx.CombineLatest(s.a, s.b, Tens)); },
     "12 13 14 |"},
    {"CombineLatest of three", "a1 b2 b3",
     [](Scene& s) {
       s.Hear(s.rx.CombineLatest(s.a, s.b, s.a, [](int x, int y, int z) { return 100 * x + 10 * y + z; }));
     },
     "121 131 "},
    {"CombineLatest as lists", "a1 b2 b3",
     [](Scene& s) { s.Hear(s.rx.CombineLatest(std::vector<IntStream>{s.a, s.b})); }, "[12] [13] "},
    {"Concat", "a1 b2 a| b3 b|", [](Scene& s) { s.Hear(s.rx.Concat(s.a, s.b)); }, "1 3 |"},
    {"DefaultIfEmpty", "a| b1 b|",
     [](Scene& s) {
       s.Hear(s.rx.DefaultIfEmpty(s.a, 7));
       s.Hear(s.rx.DefaultIfEmpty(s.b));
     },
     "7 |1 |"},
    {"Distinct", "a1 a2 a1 a3", [](Scene& s) { s.Hear(s.rx.Distinct(s.a)); }, "1 2 3 "},
    {"Distinct by a comparer", "a1 a2 a1 a3", [](Scene& s) { s.Hear(s.rx.Distinct(s.a, IsSameParity)); },
     "1 2 "},
    {"Distinct by key and comparer", "a2 a3 a4 a6 a8",
     [](Scene& s) { s.Hear(s.rx.Distinct(s.a, Half, IsSameParity)); }, "2 4 "},
    {"DistinctUntilChanged", "a1 a1 a2 a1", [](Scene& s) { s.Hear(s.rx.DistinctUntilChanged(s.a)); },
     "1 2 1 "},
    {"DistinctUntilChanged by key", "a2 a3 a4 a2",
     [](Scene& s) { s.Hear(s.rx.DistinctUntilChanged(s.a, Half)); }, "2 4 2 "},
    {"Do", "a1 a|",
     [](Scene& s) { s.Hear(s.rx.Do(s.a, [&s](int) { s.log += "do "; }, [&s] { s.log += "end "; })); },
     "do 1 end |"},
    {"Do with an observer", "a1 a!",
     [](Scene& s) {
       s.Hear(s.b);
       s.Hear(s.rx.Do(s.a, s.b));
     },
     "1 1 !!"},
    {"Finally", "a1 a|", [](Scene& s) { s.Hear(s.rx.Finally(s.a, [&s] { s.log += "finally"; })); },
     "1 |finally"},
    {"GroupBy", "a1 a2 a3 a|",
     [](Scene& s) {
       s.rx.Subscribe(s.rx.GroupBy(
                          s.a, Half, [](int x) { return 10 * x; }, 8),
                      [&s](const GroupedObservable<int, int>& group) {
                        s.log += "group " + Text(group.Key()) + ": ";
                        s.Hear(group);
                      })
           .AddTo(s.subscriptions);
     },
     "group 0: 10 group 1: 20 30 ||"},
    {"IgnoreElements", "a1 a|", [](Scene& s) { s.Hear(s.rx.IgnoreElements(s.a)); }, "|"},
    {"Merge", "a1 b2 a| b3 b|", [](Scene& s) { s.Hear(s.rx.Merge(s.a, s.b)); }, "1 2 3 |"},
    {"Merge fails at once", "a1 b! a2", [](Scene& s) { s.Hear(s.rx.Merge(s.a, s.b)); }, "1 !"},
    {"Repeat", "",
     [](Scene& s) { s.Hear(s.rx.Take(s.rx.Repeat(s.rx.Take(s.rx.StartWith(s.a, {1, 2}), 2)), 5)); },
     "1 2 1 2 1 |"},
    {"Retry", "a1 a! a2", [](Scene& s) { s.Hear(s.rx.Retry(s.rx.StartWith(s.a, {0}), 2)); }, "0 1 0 !"},
    {"Scan", "a1 a2 a3", [](Scene& s) { s.Hear(s.rx.Scan(s.a, Sum)); }, "1 3 6 "},
    {"Scan from a seed", "a1 a2 a3", [](Scene& s) { s.Hear(s.rx.Scan(s.a, 5, Sum)); }, "6 8 11 "},
    {"Select with index", "a5 a5", [](Scene& s) { s.Hear(s.rx.Select(s.a, Sum)); }, "5 6 "},
    {"SelectMany to another stream", "a1 b2 a1 b3", [](Scene& s) { s.Hear(s.rx.SelectMany(s.a, s.b)); },
     "2 3 3 "},
    {"SelectMany to lists", "a1 a2 a|", [](Scene& s) { s.Hear(s.rx.SelectMany(s.a, Twice)); }, "1 1 2 2 |"},
    {"SelectMany with a result", "a1 b2 b3",
     [](Scene& s) { s.Hear(s.rx.SelectMany(s.a, [&s](int) { return s.b; }, Tens)); }, "12 13 "},
    {"SelectMany with all indexes", "a7 a8",
     [](Scene& s) {
       s.Hear(s.rx.SelectMany(
           s.a, [](int x, int) { return Twice(x); },
           [](int x, int i, int, int j) { return 100 * x + 10 * i + j; }));
     },
     "700 701 810 811 "},
    {"Skip", "a1 a2 a3", [](Scene& s) { s.Hear(s.rx.Skip(s.a, 2)); }, "3 "},
    {"SkipUntil", "a1 b0 a2 b| a3", [](Scene& s) { s.Hear(s.rx.SkipUntil(s.a, s.b)); }, "2 3 "},
    {"SkipWhile", "a1 a2 a3 a1", [](Scene& s) { s.Hear(s.rx.SkipWhile(s.a, IsSmall)); }, "3 1 "},
    {"StartWith", "a3", [](Scene& s) { s.Hear(s.rx.StartWith(s.a, {1, 2})); }, "1 2 3 "},
    {"Switch", "a1 b1 a2 b2 b|",
     [](Scene& s) {
       s.Hear(s.rx.Switch(
           s.rx.Select(s.a, [&s](int x) { return s.b.Select([x](int y) { return Tens(x, y); }); })));
     },
     "11 22 "},
    {"Take", "a1 a2 a3", [](Scene& s) { s.Hear(s.rx.Take(s.a, 2)); }, "1 2 |"},
    {"TakeLast", "a1 a2 a3 a|", [](Scene& s) { s.Hear(s.rx.TakeLast(s.a, 2)); }, "2 3 |"},
    {"TakeUntil", "a1 b0 a2", [](Scene& s) { s.Hear(s.rx.TakeUntil(s.a, s.b)); }, "1 |"},
    {"TakeWhile with index", "a5 a6 a7", [](Scene& s) { s.Hear(s.rx.TakeWhile(s.a, IsEarly)); }, "5 6 |"},
    {"Where", "a1 a5 a2", [](Scene& s) { s.Hear(s.rx.Where(s.a, IsSmall)); }, "1 2 "},
    {"WithLatestFrom", "a1 b2 a3 b4 a5", [](Scene& s) { s.Hear(s.rx.WithLatestFrom(s.a, s.b, Tens)); },
     "32 54 "},
    {"Zip", "a1 a2 b3 b4 a5 a| b6 b7", [](Scene& s) { s.Hear(s.rx.Zip(s.a, s.b, Tens)); }, "13 24 56 |"},
    {"Zip as lists", "a1 a2 b3", [](Scene& s) { s.Hear(s.rx.Zip(std::vector<IntStream>{s.a, s.b})); },
     "[13] "},
};

TEST(RxFacade, OperatorsSendTheExpectedValues) {
  for (const Case& test : cases) {
    Scene scene;
    test.hear(scene);
    scene.Play(test.script);
    EXPECT_EQ(scene.log, test.heard) << test.name;
  }
}

class Model : public ReactiveObject {
 public:
  Reactive<int> Seconds{this, "Seconds"};
};

// The test program initializes RxExtensions at the start of main; this runs before.
const std::string errorBeforeMain = [] {
  try {
    When(Model().Seconds);
    return std::string("no error");
  } catch (const std::exception& exception) {
    return std::string(exception.what());
  }
}();

TEST(RxExtensions, ThrowsBeforeItIsInitialized) {
  EXPECT_EQ(errorBeforeMain, "RxExtensions is not initialized.");
  EXPECT_TRUE(RxExtensions::IsInitialized());
}

TEST(RxFacade, CastsAndFiltersValuesOfAnyType) {
  Scene scene;
  Subject<Value> any;
  scene.Hear(scene.rx.OfType<int>(any));
  any.OnNext(std::string("text"));
  any.OnNext(1);
  scene.Hear(scene.rx.Cast<int>(any));
  EXPECT_THROW(any.OnNext(2.5f), InvalidCast);
  EXPECT_EQ(scene.log, "1 ");
}

TEST(RxFacade, TakeCountsValuesSentByItsHandler) {
  Scene scene;
  auto subscription = scene.rx.Subscribe(scene.rx.Take(scene.a, 1), [&](int value) {
    scene.log += Text(value);
    if (value < 5) scene.a.OnNext(value + 1);
  });
  scene.Play("a1");
  EXPECT_EQ(scene.log, "1");
}

TEST(RxFacade, AHandlerThatThrowsStillGetsLaterValues) {
  Scene scene;
  auto subscription = scene.rx.Subscribe(scene.rx.SelectMany(scene.a, Twice), [&](int value) {
    scene.log += Text(value);
    if (value == 2) throw std::runtime_error("broken");
  });
  scene.Play("a1");
  EXPECT_THROW(scene.Play("a2"), std::runtime_error);
  scene.Play("a3");
  EXPECT_EQ(scene.log, "11233");
}

TEST(RxFacade, RepeatGoesOnAfterAHandlerHasThrown) {
  Scene scene;
  const auto untilA = scene.rx.TakeUntil(scene.rx.StartWith(scene.b, {0}), scene.a);
  auto subscription = scene.rx.Subscribe(scene.rx.Repeat(untilA), [&](int) {
    scene.log += "0";
    if (scene.log == "00") throw std::runtime_error("broken");
  });
  EXPECT_THROW(scene.Play("a1"), std::runtime_error);
  scene.Play("a1");
  EXPECT_EQ(scene.log, "000");
}

TEST(RxFacade, UnimplementedOperatorsThrow) {
  const RxFacade rx;
  const Subject<int> a;
  const std::vector<IntStream> list{a, a};
  const auto toStream = [a] { return a; };
  const std::function<void()> calls[] = {
      [&] { rx.Window(a, 2); },
      [&] { rx.GroupByUntil(a, Half, toStream); },
      [&] { rx.Amb(list); },
      [&] { rx.Buffer(a, toStream); },
      [&] { rx.Buffer(a, a, toStream); },
      [&] { rx.Catch(a, a); },
      [&] { rx.CombineLatest(a, a, a, a, a, a, a, a, Sum); },
      [&] { rx.CombineLatest(list, Sum); },
      [&] { rx.Repeat(a, 3); },
      [&] { rx.SelectMany(a, toStream, toStream, toStream); },
      [&] { rx.TakeUntil(a, IsSmall); },
      [&] { rx.Zip(a, a, a, a, a, a, a, a, Sum); },
      [&] { rx.Zip(list, Sum); },
      [&] { rx.Zip(a, std::vector<int>{1}, Sum); },
  };
  for (const auto& call : calls) EXPECT_THROW(call(), std::logic_error);
}

}  // namespace
}  // namespace kelpo
