#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "resources/Notifier.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class NotifierTest : public testing::Test {
 protected:
  // Returns a notifier whose reports are appended to Calls, after this name: the first decimal of the
  // progress, the resulting number, or a sign: + for success, - for failure, ! for the end.
  std::shared_ptr<Notifier> Listened(const std::string& name) {
    const auto notifier = Pool.GetNotifier(Owner);
    notifier->OnProgressChange(
        [=, this](float progress) { Calls += name + std::to_string(progress)[2] + " "; });
    notifier->OnSuccess([=, this] { Calls += name + "+ "; });
    notifier->OnSuccess<int>(
        [=, this](const auto& number) { Calls += name + std::to_string(*number) + " "; });
    notifier->OnFail([=, this] { Calls += name + "- "; });
    notifier->OnDisposed([=, this] { Calls += name + "! "; });
    return notifier;
  }

  NotifierPool Pool;
  CompositeDisposable Owner;
  std::string Calls;
  TestLog Log;
};

TEST_F(NotifierTest, ReportsTheEndOnceInReverseOrder) {
  const auto a = Listened("a");
  a->OnSuccess<int>([this](const auto&) { Calls += "last "; });
  a->OnSuccess<int>([](const auto&) { throw std::runtime_error("I can't."); });
  a->OnSuccess<float>([this](const auto&) { Calls += "a number with a point"; });
  a->ProgressChanged(0.5f);
  a->ProgressChanged(0.5f);
  a->Success(std::make_shared<int>(7));
  a->Fail();
  a->OnSuccess([this] { Calls += "late"; });
  a->EmptySuccess();
  EXPECT_EQ(Calls, "a5 a0 last a7 a+ a! ");
  EXPECT_THAT(Log.Lines(), ElementsAre(HasSubstr("not expected type"), HasSubstr("I can't.")));
}

TEST_F(NotifierTest, PassesReportsOnToSubscribers) {
  const auto a = Listened("a"), b = Listened("b"), c = Listened("c");
  a->ProgressChanged(0.3f);
  a->Subscribe(b);
  a->Subscribe(c);
  c->Dispose();
  a->Fail();
  EXPECT_EQ(Calls, "a3 b3 c3 c! a0 b0 b- b! a- a! ");
  EXPECT_THAT(Log.Lines(), IsEmpty());

  a->Subscribe(b);
  const auto d = Listened("d"), e = Listened("e");
  d->Subscribe(d);
  d->Subscribe(e);
  d->Subscribe(e);
  EXPECT_THAT(Log.Lines(),
              ElementsAre(HasSubstr("disposed"), HasSubstr("itself"), HasSubstr("more than one")));
}

TEST_F(NotifierTest, IsReusedWithoutItsOldListeners) {
  const std::uint64_t id = Listened("a")->Id();
  const auto again = Pool.GetNotifier();
  EXPECT_EQ(again->Id(), id);
  again->EmptySuccess();
  EXPECT_EQ(Calls, "");

  const auto b = Listened("b");
  Owner.Clear();
  EXPECT_EQ(Calls, "b! ");
}

}  // namespace
}  // namespace kelpo
