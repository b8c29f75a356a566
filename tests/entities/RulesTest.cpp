#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <limits>

#include "entities/fixtures/House.h"
#include "foundation/Vector2.h"

namespace kelpo::house {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class Gauge final : public Entity {
 public:
  Property<float> Level{this, "Level"};
  Property<int> Limit{this, "Limit"};
  Property<Gauge*> Next{this, "Next"};
  Property<Vector2> Place{this, "Place"};
};

// Subscribes to what the test tells it.
class TestListener final : public Entity, public IListener {
 public:
  static inline std::function<void(TestListener&, ListenerContext&)> Subscribe;
  std::vector<std::string> Heard;

  void Rules(ListenerContext& context) override { Subscribe(*this, context); }
};

struct RulesTest : testing::Test {
  static int RegisterHere() {
    Types().Add<Gauge>("House.Gauge");
    Types().Add<TestListener>("House.TestListener");
    return 0;
  }
  TestListener& Listen(std::function<void(TestListener&, ListenerContext&)> subscribe) {
    TestListener::Subscribe = std::move(subscribe);
    return House.Add<TestListener>();
  }

  TestHouse House{RegisterHere()};
  Gauge& A = House.Add<Gauge>();
  Gauge& B = House.Add<Gauge>();
};

TEST_F(RulesTest, EqualValuesAreNotReported) {
  int changes = 0;
  Listen([&](TestListener&, ListenerContext& context) {
    context.For(&A)
        .On([](const Gauge& it) { return it.Level; })
        .OfRuleName("Rule_EqualValues_1")
        .RunNewValue([&](float) { ++changes; });
    context.For(&A)
        .On([](const Gauge& it) { return it.Place; })
        .OfRuleName("Rule_EqualValues_2")
        .RunNewValue([&](const Vector2&) { ++changes; });
  });
  A.Level = 1;
  A.Level = 1;
  EXPECT_EQ(changes, 1);
  A.Place = Vector2(0, 0.000001f);  // equal by ==
  EXPECT_EQ(changes, 1);
  A.Level = std::numeric_limits<float>::quiet_NaN();
  A.Level = std::numeric_limits<float>::quiet_NaN();  // reported again, but the rule's value is the same
  EXPECT_EQ(changes, 2);
}

// The links that a rule follows may be cleared, set and changed at any time.
TEST_F(RulesTest, ARuleFollowsTheLinksThatItReads) {
  TestListener& listener = Listen([&](TestListener& it, ListenerContext& context) {
    context.For(&A)
        .On([](const Gauge& gauge) { return gauge.Next->Limit; })
        .OfRuleName("Rule_Way_1")
        .BindToValue([&it](int limit) { it.Heard.push_back(std::to_string(limit)); });
  });
  B.Limit = 5;
  A.Next = &B;
  B.Limit = 6;
  Gauge& other = House.Add<Gauge>([](Gauge& it) { it.Limit = 6; });
  A.Next = &other;
  B.Limit = 7;  // not read any more
  other.Limit = 8;
  House.Container.Destroy(&other);

  EXPECT_THAT(listener.Heard, ElementsAre("0", "5", "6", "8", "0"));
}

TEST_F(RulesTest, ARuleIsNotEvaluatedForLinksThatItNoLongerFollows) {
  static int asked = 0;
  A.Next = &B;
  Gauge& other = House.Add<Gauge>([&](Gauge& it) { it.Next = &B; });
  Listen([&](TestListener&, ListenerContext& context) {
    context.For(&A)
        .On([](const Gauge& it) { return ++asked, it.Next->Limit; })
        .OfRuleName("Rule_Elsewhere_1")
        .RunNewValue([](int) {});
    // Rules of different classes may have the same name.
    context.For<Entity>(&other)
        .On([](const Entity& it) { return static_cast<const Gauge&>(it).Next->Limit; })
        .OfRuleName("Rule_Elsewhere_1")
        .RunNewValue([](int) {});
  });
  A.Next = &other;
  asked = 0;
  B.Limit = 1;
  EXPECT_EQ(asked, 0);
}

TEST_F(RulesTest, WithoutATargetARuleCoversAllEntitiesOfTheClass) {
  TestListener& listener = Listen([&](TestListener& it, ListenerContext& context) {
    context.For<Gauge>()
        .On([](const Gauge& gauge) { return gauge.Limit; })
        .OfRuleName("Rule_Every_1")
        .BindToValueFrom([&it](Gauge& gauge, int limit) {
          it.Heard.push_back(std::to_string(gauge.Node->Id) + ":" + std::to_string(limit));
        });
  });
  House.Add<Gauge>([](Gauge& it) { it.Limit = 3; });
  B.Limit = 4;
  EXPECT_THAT(listener.Heard, ElementsAre("2:0", "3:0", "5:3", "3:4"));
}

TEST_F(RulesTest, RulesRunInTheOrderOfTheirNames) {
  std::vector<std::string> order;
  const auto listen = [&](const char* name) {
    Listen([&, name](TestListener&, ListenerContext& context) {
      context.For(&A)
          .On([](const Gauge& it) { return it.Limit; })
          .OfRuleName(name)
          .RunNewValue([&order, name](int) { order.push_back(name); });
    });
  };
  for (const char* name : {"Rule_B_2", "Rule_B_10", "Rule_A_3", "Rule_B_1"}) listen(name);
  A.Limit = 1;
  EXPECT_THAT(order, ElementsAre("Rule_A_3", "Rule_B_1", "Rule_B_2", "Rule_B_10"));
}

TEST_F(RulesTest, ListenersAddedOrDestroyedDuringAnEventAreNotCalledForIt) {
  TestListener* victim = nullptr;
  const auto rule = [&](ListenerContext& context) {
    return context.For(&A).On([](const Gauge& it) { return it.Limit; }).OfRuleName("Rule_UnderWay_1");
  };
  Listen([&](TestListener&, ListenerContext& context) {
    rule(context).RunNewValue([&](int) {
      House.Container.Destroy(victim);
      Listen([&](TestListener& late, ListenerContext& inner) {
        rule(inner).RunNewValue([&late](int) { late.Heard.push_back("late"); });
        victim = &late;
      });
    });
  });
  TestListener& first = Listen([&](TestListener& it, ListenerContext& context) {
    rule(context).RunNewValue([&it](int) { it.Heard.push_back("first"); });
  });
  victim = &first;

  A.Limit = 1;
  EXPECT_THAT(first.Heard, IsEmpty());
  EXPECT_THAT(victim->Heard, IsEmpty());
  House.Dispatcher.CleanSubscriptions();
  House.Container.Destroy(&A);
  A.Limit = 2;  // a destroyed entity can be written; no listener is called
}

TEST_F(RulesTest, AListenerMayReplaceOtherLinksToADestroyedEntity) {
  Gauge& lost = House.Add<Gauge>();
  A.Next = &lost;
  B.Next = &lost;
  Listen([&](TestListener&, ListenerContext& context) {
    context.For(&A)
        .On([](const Gauge& it) { return it.Next; })
        .OfRuleName("Rule_Gaps_1")
        .RunNewValue([&](Gauge*) { B.Next = &A; });
  });
  House.Container.Destroy(&lost);
  EXPECT_EQ(A.Next, nullptr);
  EXPECT_EQ(B.Next, &A);
}

// The change by the first listener makes the second rule true, too. This must be reported exactly once.
TEST_F(RulesTest, NoChangeIsLostBetweenTwoListeners) {
  std::vector<std::string> heard;
  Listen([&](TestListener&, ListenerContext& context) {
    context.For(&A)
        .On([](const Gauge& it) { return it.Limit; })
        .OfRuleName("Rule_Lost_1")
        .RunNewValue([&](int) { A.Level = -1; });
    context.For(&A)
        .On([](const Gauge& it) { return it.Limit > 0 || it.Level < 0; })
        .OfRuleName("Rule_Lost_2")
        .RunOldNew([&](bool old, bool now) {
          heard.push_back(std::to_string(old) + ">" + std::to_string(now));
          A.Limit = 0;  // it stays true
        });
  });
  A.Limit = 1;
  EXPECT_THAT(heard, ElementsAre("0>1"));
  A.Level = 0;
  EXPECT_THAT(heard, ElementsAre("0>1", "1>0"));
}

TEST_F(RulesTest, UnlinkedCollectionsAreNotReported) {
  auto& room = House.Add<Room>();
  auto& watcher = House.Add<Watcher>([&](Watcher& it) { it.Room = &room; });
  Listen([&](TestListener&, ListenerContext& context) {
    context.For(&watcher)
        .On([](const Watcher& it) { return it.Room->Spares; })
        .OfRuleName("Rule_Reach_1")
        .BindCollection([&](const CollectionEvent&) { watcher.Room = nullptr; });
  });
  watcher.Diary.clear();
  room.Spares->Add(&House.Add<Lamp>());
  EXPECT_THAT(watcher.Diary, ElementsAre("spares cleared"));
}

TEST_F(RulesTest, ARuleMayRemoveItemsThatAreAboutToBeRemoved) {
  auto& room = House.Add<Room>();
  for (int i = 0; i < 3; ++i) room.Spares->Add(&House.Add<Lamp>());
  Listen([&](TestListener&, ListenerContext& context) {
    context.For(&room)
        .On([](const Room& it) { return it.Spares(); })
        .OfRuleName("Rule_Clearing_1")
        .BindCollection([&](const CollectionEvent& event) {
          if (event.Change == CollectionChange::Removed) room.Spares->Clear();
        });
  });
  room.Spares->RemoveAll([](const Lamp*) { return true; });
  EXPECT_TRUE(room.Spares->IsEmpty());
}

// The same getter may be used again under its name, another one may not.
TEST_F(RulesTest, TwoRulesWithTheSameNameAreAnError) {
  const auto listen = [&](auto getter) {
    Listen([&](TestListener&, ListenerContext& context) {
      context.For(&A).On(getter).OfRuleName("Rule_Twice_1").RunNewValue([](int) {});
    });
  };
  for (int i = 0; i < 2; ++i) listen([](const Gauge& it) { return it.Limit; });
  EXPECT_THROW(listen([](const Gauge& it) { return it.Limit + 1; }), std::logic_error);
}

TEST_F(RulesTest, SetLocallyNotifiesOnlyThisWorld) {
  auto& lamp = House.Add<Lamp>();
  int changes = 0;
  Listen([&](TestListener&, ListenerContext& context) {
    context.For(&lamp)
        .On([](const Lamp& it) { return it.Power; })
        .OfRuleName("Rule_Here_1")
        .RunNewValue([&](float) { ++changes; });
  });
  House.NewEvents();
  lamp.Power.SetLocally(5);
  lamp.Power.SetLocally(5);
  EXPECT_EQ(changes, 1);
  EXPECT_EQ(House.NewEvents(), "");

  lamp.Node->SourceChangedDisabled = true;
  lamp.Power = 4;
  lamp.Node->SourceChangedDisabled = false;
  EXPECT_EQ(changes, 1);
  EXPECT_EQ(House.NewEvents(), "");

  House.Dispatcher.SilentMode = true;
  lamp.Power = 6;
  House.Add<Lamp>();
  House.Dispatcher.SilentMode = false;
  EXPECT_EQ(House.NewEvents(), "");
  lamp.Power = 7;
  EXPECT_EQ(changes, 2);
}

TEST_F(RulesTest, ConditionsAreCheckedInTheirOrder) {
  TestListener& listener = Listen([&](TestListener& it, ListenerContext& context) {
    context.For(&A)
        .On([](const Gauge& gauge) { return gauge.Limit; })
        .OfRuleName("Rule_Conditions_1")
        .Increased()
        .If([](int now) { return now % 2 == 0; })
        .RunOldNew(
            [&it](int old, int now) { it.Heard.push_back(std::to_string(old) + ">" + std::to_string(now)); });
  });
  for (int limit : {2, 3, 6, 4}) A.Limit = limit;
  EXPECT_THAT(listener.Heard, ElementsAre("0>2", "3>6"));
}

// If a getter throws anything but NullReference, the assignment that caused it throws that, too.
TEST_F(RulesTest, OnlyANullLinkCountsAsNoValue) {
  Listen([&](TestListener&, ListenerContext& context) {
    context.For(&A)
        .On([](const Gauge& gauge) {
          return gauge.Limit == 13 ? throw std::runtime_error("unlucky") : gauge.Limit();
        })
        .OfRuleName("Rule_Broken_1")
        .BindToValue([](int) {});
  });
  A.Limit = 12;
  EXPECT_THROW(A.Limit = 13, std::runtime_error);
  EXPECT_EQ(A.Limit, 13);
}

TEST_F(RulesTest, WorldsWithTheSameRulesAreIndependent) {
  TestHouse other;
  auto& here = House.Add<Lamp>();
  auto& there = other.Add<Lamp>();
  here.SwitchOn();
  there.SwitchOn();
  other.Wait(3s);
  EXPECT_TRUE(here.IsLit);
  EXPECT_FALSE(there.IsLit);
}

}  // namespace
}  // namespace kelpo::house
