#include <gtest/gtest.h>

#include <stdexcept>
#include <string>

#include "reactive/CompositeDisposable.h"
#include "reactive/Subject.h"

namespace kelpo {
namespace {

class SubjectTest : public testing::Test {
 protected:
  auto Say(std::string who) {
    return [this, who](int value) { log += who + std::to_string(value) + " "; };
  }

  Subject<int> subject;
  std::string log;
};

TEST_F(SubjectTest, ReachesOnlyCurrentSubscribers) {
  Disposable late;
  auto first = subject.Subscribe([&](int value) {
    Say("a")(value);
    if (!late) late = subject.Subscribe(Say("late"));
  });
  Disposable second = subject.Subscribe([&](int value) {
    Say("b")(value);
    second.Dispose();  // while it is being called
  });

  subject.OnNext(1);
  subject.OnNext(2);
  first.Dispose();
  first.Dispose();
  late = Disposable();  // destroying the last copy ends a subscription, too
  subject.OnNext(3);
  EXPECT_EQ(log, "a1 b1 a2 late2 ");
}

TEST_F(SubjectTest, AHandlerMayDisposeTheSubjectOrTheNextSubscriber) {
  Disposable second;
  auto first = subject.Subscribe([&](int) { second.Dispose(); });
  second = subject.Subscribe(Say("b"));
  auto third = subject.Subscribe([&](int) { subject.Dispose(); });
  auto fourth = subject.Subscribe(Say("d"));

  subject.OnNext(1);
  EXPECT_EQ(log, "");
}

TEST_F(SubjectTest, LateSubscribersGetOnlyTheEnd) {
  const auto listen = [this](const Observable<int>& stream) {
    return stream.Subscribe(
        Say(""), [this](const std::exception& error) { log += error.what(); },
        [this] { log += "completed "; });
  };
  auto early = listen(subject);
  subject.OnCompleted();
  subject.OnNext(1);
  auto late = listen(subject);
  EXPECT_EQ(log, "completed completed ");

  log.clear();
  Subject<int> failing;
  failing.OnError(std::make_exception_ptr(std::runtime_error("broken ")));
  auto afterwards = listen(failing);
  EXPECT_EQ(log, "broken ");
}

TEST_F(SubjectTest, UnhandledErrorsAreThrownAtTheSender) {
  auto subscription = subject.Select([](int value) { return value + 1; }).Subscribe(Say(""));
  EXPECT_THROW(subject.OnError(std::make_exception_ptr(std::runtime_error("broken"))), std::runtime_error);
}

TEST_F(SubjectTest, AnEndedSubscriptionReleasesItsHandlers) {
  auto held = std::make_shared<int>(5);
  const std::weak_ptr<int> watch = held;
  auto subscription = CombineLatest(subject.StartWith(1), subject.Where([held](int) {
                        return true;
                      })).Subscribe([held = std::move(held)](int, int) {});
  EXPECT_FALSE(watch.expired());
  subscription.Dispose();
  EXPECT_TRUE(watch.expired());
}

TEST(CompositeDisposable, DisposesItsItemsInOrder) {
  std::string log;
  const auto item = [&log](const char* name) { return Disposable::Of([&log, name] { log += name; }); };
  CompositeDisposable owner;
  const Disposable b = item("b");
  item("a").AddTo(owner);
  b.AddTo(owner);
  item("c").AddTo(owner);

  EXPECT_TRUE(owner.Remove(b));
  EXPECT_FALSE(owner.Remove(b));
  owner.Clear();
  EXPECT_EQ(log, "bac");

  item("d").AddTo(owner);
  owner.Dispose();
  owner.Dispose();
  const Disposable e = item("e");
  e.AddTo(owner);
  EXPECT_EQ(log, "bacde");
  EXPECT_EQ(owner.Count(), 0u);
  EXPECT_THROW(Disposable().AddTo(owner), std::invalid_argument);
}

}  // namespace
}  // namespace kelpo
