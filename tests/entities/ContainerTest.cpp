#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <limits>

#include "entities/Container.h"
#include "entities/fixtures/House.h"

namespace kelpo::house {
namespace {

using testing::ElementsAre;

// Records the lifetime events of all lamps, and its own start and finish.
class LifetimeRecorder final : public Entity, public IListener, public IManagedLifetime {
 public:
  Property<class Parlour*> Parlour{this, "Parlour"};
  std::vector<std::string> Steps;

  void OnStart() override { Steps.push_back("start"); }
  void OnFinish() override { Steps.push_back("finish"); }
  void Rules(ListenerContext& context) override {
    constexpr const char* Names[] = {"activating", "initializing", "created", "started", "destroyed"};
    for (int i = 0; i < 5; ++i) {
      context.For<Lamp>().When(LifetimeEventType(i)).Do([this, name = Names[i]](Lamp&) {
        Steps.push_back(name);
      });
    }
  }
};

class FailsToFinishOnce final : public Entity, public IManagedLifetime {
 public:
  int FailuresLeft = 1;

  void OnStart() override {}
  void OnFinish() override {
    if (FailuresLeft-- > 0) throw std::logic_error("Not yet");
  }
};

class Parlour final : public Entity, public ISingleton {};

class Cellar final : public Entity, public ILazySingleton {};

// Destroys itself in one of the steps in which it is created.
class SelfDestroyer final : public Entity, public ISingleton, public IListener, public IManagedLifetime {
 public:
  static inline std::size_t EndAt;  // the number of the step in which it destroys itself
  static inline std::vector<std::string> Steps;
  Property<Countdown*> Timer{this, "Timer"};

  void OnStart() override { Reach("start"); }
  void OnFinish() override {}
  void Rules(ListenerContext&) override { Reach("rules"); }
  void Reach(const char* step) {
    Steps.push_back(step);
    if (Steps.size() == EndAt) DestroySelf();
  }
};

class SelfDestroyerHolder final : public Entity {
 public:
  Property<class SelfDestroyer*> SelfDestroyer{this, "SelfDestroyer"};
};

class Stairs final : public Entity {
 public:
  Property<Cellar*> Down{this, "Down"};
};

class Pair final : public Entity {
 public:
  Property<Pair*> Other{this, "Other", OneToOne};
};

class Tenant final : public Entity {
 public:
  Property<Room*> Home{this, "Home", HoldsOwner};
};

class Furniture : public Entity {
 public:
  Service<LoopProvider> Loop{this, "Loop"};
  virtual int Legs() const = 0;
};

class Chair final : public Furniture {
  int Legs() const override { return 4; }
};

class Stool final : public Furniture {
  int Legs() const override { return 3; }
};

struct ContainerTest : testing::Test {
  ContainerTest() {
    Types().Add<LifetimeRecorder>("House.LifetimeRecorder");
    Types().Add<FailsToFinishOnce>("House.FailsToFinishOnce");
    Types().Add<Parlour>("House.Parlour");
    Types().Add<Cellar>("House.Cellar");
    Types().Add<SelfDestroyer>("House.SelfDestroyer");
    Types().Add<SelfDestroyerHolder>("House.SelfDestroyerHolder");
    Types().Add<Stairs>("House.Stairs");
    Types().Add<Pair>("House.Pair");
    Types().Add<Tenant>("House.Tenant");
    Types().Add<Furniture>("House.Furniture");
    Types().Add<Chair>("House.Chair").Base<Furniture>();
    Types().Add<Stool>("House.Stool").Base<Furniture>();
  }

  TestHouse House;
};

TEST_F(ContainerTest, LifetimeEventsComeInOrder) {
  auto& recorder = House.Add<LifetimeRecorder>();
  auto& lamp = House.Add<Lamp>();
  House.Container.Destroy(&lamp);
  House.Container.Destroy(&lamp);  // does nothing
  House.Container.Destroy(&recorder);

  EXPECT_THAT(recorder.Steps, ElementsAre("start", "activating", "initializing", "created", "started",
                                          "destroyed", "finish"));
}

// Notifies a SelfDestroyer of its own lifetime events.
class StepNotifier final : public Entity, public IListener {
 public:
  void Rules(ListenerContext& context) override {
    for (const auto step :
         {LifetimeEventType::Activating, LifetimeEventType::Initializing, LifetimeEventType::Created}) {
      context.For<SelfDestroyer>().When(step).Do([](SelfDestroyer& created) { created.Reach("notified"); });
    }
  }
};

TEST_F(ContainerTest, AnEntityMayBeDestroyedInAnyStepOfItsStart) {
  Types().Add<StepNotifier>("House.StepNotifier");
  auto& holder = House.Add<SelfDestroyerHolder>();
  House.Add<StepNotifier>();
  const std::vector<std::string> all{"notified", "notified", "initializer", "notified", "start", "rules"};
  for (std::size_t end = 1; end <= all.size(); ++end) {
    SelfDestroyer::EndAt = end;
    SelfDestroyer::Steps.clear();
    auto& created = House.Add<SelfDestroyer>([](SelfDestroyer& it) { it.Reach("initializer"); });
    EXPECT_TRUE(created.IsDestroyed());
    EXPECT_EQ(SelfDestroyer::Steps, std::vector(all.begin(), all.begin() + std::ptrdiff_t(end)));
    EXPECT_EQ(holder.SelfDestroyer, nullptr);
  }
}

class Fuse final : public Entity, public ISubEntity, public IManagedLifetime {
 public:
  void OnStart() override { Node->Owner->Entity->DestroySelf(); }
  void OnFinish() override {}
};

class Bomb final : public Entity {
 public:
  Property<class Fuse*> Fuse{this, "Fuse"};
  Property<Countdown*> Rest{this, "Rest"};
};

TEST_F(ContainerTest, ASubEntityMayDestroyItsHolder) {
  Types().Add<Fuse>("House.Fuse");
  Types().Add<Bomb>("House.Bomb");
  EXPECT_TRUE(House.Add<Bomb>().IsDestroyed());
  EXPECT_EQ(House.Domain.All<Entity>(), std::vector<Entity*>{&House.Clock});
}

class DestructionCounter final : public Entity, public IListener {
 public:
  Property<Lamp*> Target{this, "Target"};
  int Count = 0;

  void Rules(ListenerContext& context) override {
    context.For(Target()).When(LifetimeEventType::OnDestroyed).Do([this](Lamp&) { ++Count; });
  }
};

TEST_F(ContainerTest, LifetimeListenersOfOneEntityGetNoOtherEvents) {
  Types().Add<DestructionCounter>("House.DestructionCounter");
  auto& lamp = House.Add<Lamp>();
  auto& counter = House.Add<DestructionCounter>([&](DestructionCounter& it) { it.Target = &lamp; });
  House.Container.Destroy(&House.Add<Lamp>());
  EXPECT_EQ(counter.Count, 0);
  House.Container.Destroy(&lamp);
  EXPECT_EQ(counter.Count, 1);
  EXPECT_TRUE(counter.Node->ListensTo.empty());
}

TEST_F(ContainerTest, AnEntityThatFailedToFinishCanBeDestroyedLater) {
  auto& entity = House.Add<FailsToFinishOnce>();
  EXPECT_THROW(House.Container.Destroy(&entity), std::logic_error);
  EXPECT_FALSE(entity.IsDestroyed());
  House.Container.Destroy(&entity);
  EXPECT_TRUE(entity.IsDestroyed());
}

TEST_F(ContainerTest, AFactoryCreatesItsClassOrAllDerivedClasses) {
  std::vector<std::string> made;
  const auto factory = [&](const char* name) {
    return [&made, name](const Metatype& type) {
      made.push_back(type.ReadableName + " by " + name);
      return type.Create();
    };
  };
  House.Container.AddCtor(Metatype::Get<Furniture>(), factory("joiner"));
  House.Container.AddCtor(Metatype::Get<Stool>(), factory("turner"));
  House.Add<Chair>();
  House.Add<Stool>();
  EXPECT_THAT(made, ElementsAre("Chair by joiner", "Stool by turner"));
}

TEST_F(ContainerTest, ServicesAreSetInNewEntitiesThatHaveNone) {
  EXPECT_EQ(House.Add<Chair>().Loop, nullptr);

  LoopProvider own;
  House.Container.AddResolver<LoopProvider>([&](const Entity*) { return &House.LoopProvider; });
  EXPECT_EQ(House.Add<Chair>().Loop, &House.LoopProvider);
  auto chair = std::make_unique<Chair>();
  chair->Loop.Set(&own);
  EXPECT_EQ(static_cast<Chair&>(House.Container.Activate(std::move(chair))).Loop, &own);
}

TEST_F(ContainerTest, IdsContinueFromTheLastGivenOneEvenIfItIsLower) {
  const Metatype& type = Metatype::Get<Pair>();
  NetPlayer& player = House.Domain.GetOrCreateNetPlayer({42});
  const auto create = [&](int id) { return House.Container.Create(type, nullptr, &player, id).Node->Id; };

  EXPECT_EQ(create(10), 10);
  EXPECT_EQ(create(-1), 11);
  EXPECT_EQ(create(8), 8);
  EXPECT_EQ(create(-1), 9);
  EXPECT_THROW(create(-1), std::invalid_argument);  // 10 is taken
  EXPECT_THROW(create(-1), std::invalid_argument);  // and so is 11
  EXPECT_EQ(create(-1), 12);

  EXPECT_EQ(create(std::numeric_limits<int>::max()), std::numeric_limits<int>::max());
  EXPECT_THROW(create(-1), std::overflow_error);
  EXPECT_THROW(House.Domain.GetOrCreateNetPlayer({-1}), std::out_of_range);
}

TEST_F(ContainerTest, SingletonsAreSetInEarlierAndLaterEntities) {
  auto& early = House.Add<LifetimeRecorder>();
  EXPECT_EQ(early.Parlour, nullptr);
  NetPlayer& guest = House.Domain.GetOrCreateNetPlayer({42});
  Entity& own = House.Container.Create(Metatype::Get<Parlour>(), nullptr, &guest);
  auto& late = House.Add<LifetimeRecorder>();
  EXPECT_EQ(early.Parlour, &own);
  EXPECT_EQ(late.Parlour, &own);

  Parlour& shared = House.Add<Parlour>();  // the server's replaces a participant's
  EXPECT_EQ(early.Parlour, &shared);
  EXPECT_EQ(late.Parlour, &shared);
  EXPECT_TRUE(own.IsDestroyed());
  EXPECT_THROW(House.Add<Parlour>(), std::invalid_argument);
}

TEST_F(ContainerTest, ALazySingletonIsCreatedWithTheFirstEntityThatNeedsIt) {
  auto& stairs = House.Add<Stairs>();
  auto& moreStairs = House.Add<Stairs>();

  ASSERT_NE(stairs.Down, nullptr);
  EXPECT_EQ(stairs.Down, moreStairs.Down);
  EXPECT_EQ(stairs.Down->Node->Id, stairs.Node->Id + 1);
}

TEST_F(ContainerTest, OneToOneLinksPointBack) {
  auto& a = House.Add<Pair>();
  auto& b = House.Add<Pair>();
  a.Other = &b;
  EXPECT_EQ(b.Other, &a);
  a.Other = nullptr;
  EXPECT_EQ(b.Other, nullptr);
}

TEST_F(ContainerTest, OwnedEntitiesAreDestroyedWithTheirOwner) {
  auto& room = House.Add<Room>();
  auto& tenant = House.Add<Tenant>([&](Tenant& it) { it.Home = &room; });
  auto& leaver = House.Add<Tenant>([&](Tenant& it) { it.Home = &room; });

  House.Container.Destroy(&leaver);
  EXPECT_FALSE(room.IsDestroyed());
  House.Container.Destroy(&room);
  EXPECT_TRUE(tenant.IsDestroyed());
}

// An entity of another participant isn't started here, and its changes aren't logged here.
TEST_F(ContainerTest, EntitiesOfOtherParticipantsAreNeitherStartedNorLogged) {
  House.NewEvents();
  NetPlayer& other = House.Domain.GetOrCreateNetPlayer({7});
  auto& recorder = static_cast<LifetimeRecorder&>(
      House.Container.Create(Metatype::Get<LifetimeRecorder>(), nullptr, &other, 5));
  House.Add<Lamp>();
  House.NewEvents();
  House.Container.Destroy(&recorder);

  EXPECT_TRUE(recorder.Steps.empty());
  EXPECT_EQ(House.NewEvents(), "");
}

TEST_F(ContainerTest, StateToStringPrintsATree) {
  TestHouse house;
  auto& a = house.Add<Stairs>();
  house.Container.Destroy(a.Down);
  auto& b = house.Add<Stairs>();
  EXPECT_EQ(house.Domain.StateToString(), "Clock id:1\nStairs id:2\nStairs id:4\n\tCellar id:5\n");
  EXPECT_EQ(b.Node->NetPlayer->ToString(), "[0] ");
}

}  // namespace
}  // namespace kelpo::house
