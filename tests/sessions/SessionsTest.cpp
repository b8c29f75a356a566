#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "physics/QuibWorld.h"
#include "sessions/fixtures/OnlineGarden.h"
#include "support/TestLog.h"

namespace kelpo::garden {
namespace {

using testing::AllOf;
using testing::Each;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct SessionsTest : testing::Test {
  Torch& TorchOf(int player) {
    return Online.Server.Add<Torch>([=](Torch& it) { it.OwnerId = NetId{player}; });
  }

  OnlineGarden Online;
};

// Follows a player's input to the server and to the other player.
TEST_F(SessionsTest, OnePlayersInputReachesTheOthers) {
  auto& torch = TorchOf(5);
  auto& walker = Online.Server.Add<Walker>([&](Walker& it) { it.Torch = &torch; });
  auto& anna = Online.Join(5);
  auto& bert = Online.Join(6);
  Online.Tick();

  anna.CopyOf(torch).Axis = {5, 0};
  anna.CopyOf(torch).IsRaised = true;
  Online.Tick();
  const Vector2 moved = anna.CopyOf(walker).Position();
  EXPECT_NEAR(moved.x, 0.5f, 0.001f);  // predicted at once
  EXPECT_EQ(bert.CopyOf(walker).Position(), Vector2(0, 0));
  Online.Tick();
  EXPECT_EQ(walker.ServerPosition(), moved);  // to the last bit
  EXPECT_EQ(bert.CopyOf(walker).Position(), Vector2(0.5f, 0));
  EXPECT_TRUE(bert.CopyOf(torch).IsRaised);
  EXPECT_FALSE(anna.CopyOf(torch).IsRaised);  // ignores the echo of her own input
  Online.Tick();
  EXPECT_FALSE(bert.CopyOf(torch).IsRaised);
  EXPECT_EQ(Online.DifferenceTo(bert), "");
  EXPECT_THAT(anna.Session.EventsToServer, IsEmpty());
}

TEST_F(SessionsTest, BadEventsAreSkipped) {
  auto& client = Online.Join(5);
  auto& a = Online.Server.Add<Firefly>();
  auto& b = Online.Server.Add<Firefly>();
  auto& c = Online.Server.Add<Firefly>();
  Online.Tick();

  const struct {
    const char* name;
    std::function<void(Bytes& event)> spoil;
    const char* line;
  } rows[] = {
      {"with a text for a number", [](Bytes& event) { event[15] = 9, event[17] = 0xa0; },
       "cast is not valid"},
      {"empty", [](Bytes& event) { event.clear(); }, "Error while applying event"},
      {"cut off", [](Bytes& event) { event.resize(event.size() / 2); }, "Error while applying event"},
      {"of an unknown type", [](Bytes& event) { event[2] = 0; }, "Type 0 is not a change"},
      {"of an unknown entity", [](Bytes& event) { event[event.size() - 2] = 99; },
       "Can't find entity with id:99"},
  };
  float brightness = 0;
  for (const auto& row : rows) {
    const TestLog log;
    client.Session.AlterEvents = [&](List<Bytes>& events) { row.spoil(events[1]); };
    const float before = b.Brightness;
    ++brightness;
    for (Firefly* each : {&a, &b, &c}) each->Brightness = brightness;
    Online.Tick();
    EXPECT_THAT(log.Lines(), ElementsAre(AllOf(HasSubstr("Error GameSessionBase"), HasSubstr(row.line))))
        << row.name;
    EXPECT_EQ(client.CopyOf(a).Brightness, brightness) << row.name;
    EXPECT_EQ(client.CopyOf(b).Brightness, before) << row.name;
    EXPECT_EQ(client.CopyOf(c).Brightness, brightness) << row.name;
    client.Session.AlterEvents = nullptr;
    b.Brightness.Report(brightness);
    Online.Tick();
  }
}

// Events of a client that has been tampered with.
struct TamperedClient {
  OnlineGarden::Client& Client;
  NetPacketsSerializer Serializer{Client.World};

  Bytes Write(const Entity& onServer, const char* property, Value value) {
    return Send(onServer, FieldChangedNetEvent{{}, JointOf(onServer, property), std::move(value), {}});
  }
  Bytes Call(const Entity& onServer, const char* signal, Value arguments) {
    return Send(onServer, SignalNetEvent{{}, JointOf(onServer, signal), std::move(arguments)});
  }
  Bytes WriteLifetime(ContainerEventType type, int id, int netPlayer) {
    return Serializer.SerializeEvent(
        ContainerNetEvent{{}, type, id, NetId{netPlayer}, &Metatype::Get<Torch>()});
  }

 private:
  static const PropertyJoint* JointOf(const Entity& onServer, const char* name) {
    return onServer.Node->Metatype->FindJoint(name);
  }
  template <typename TEvent>
  Bytes Send(const Entity& onServer, TEvent event) {
    event.Sender = &Client.CopyOf(onServer);
    return Serializer.SerializeEvent(event);
  }
};

TEST_F(SessionsTest, ClientsMayChangeOnlyWhatTheyControl) {
  auto& own = TorchOf(5);
  auto& others = TorchOf(6);
  auto& walker = Online.Server.Add<Walker>([&](Walker& it) { it.Torch = &own; });
  auto& client = Online.Join(5);
  Online.Tick();

  TamperedClient tampered{client};
  const TestLog log;
  Online.Session.ApplyEventsFromClient(
      {tampered.Write(others, "Axis", Vector2(9, 9)), tampered.Write(walker, "IsDead", true),
       tampered.WriteLifetime(ContainerEventType::Destroy, own.Node->Id, 0),
       tampered.Write(own, "OwnerId", NetId{6}), Bytes{0x07}, tampered.Write(own, "Axis", Vector2(1, 0))},
      5);
  EXPECT_EQ(others.Axis(), Vector2(0, 0));
  EXPECT_EQ(own.OwnerId->Id, 5);
  EXPECT_FALSE(walker.IsDead);
  EXPECT_FALSE(own.IsDestroyed());
  EXPECT_EQ(own.Axis(), Vector2(1, 0));
  EXPECT_GT(walker.Position().x, 0);  // the player was updated all the same
  EXPECT_THAT(log.Lines(), ElementsAre(HasSubstr("Player 5 may not send FieldChangedNetEvent[Torch"),
                                       HasSubstr("Player 5 may not send FieldChangedNetEvent[Walker"),
                                       HasSubstr("Player 5 may not send ContainerNetEvent"),
                                       HasSubstr("Player 5 may not send FieldChangedNetEvent[Torch"),
                                       HasSubstr("Error while applying event")));
}

// A refused event must not create or change anything, and must not add lines of its own to the log.
TEST_F(SessionsTest, ReadingRefusedEventsChangesNothing) {
  auto& own = TorchOf(5);
  auto& others = TorchOf(6);
  auto& lantern = Online.Server.Add<Lantern>();
  auto& client = Online.Join(5);
  Online.Tick();

  TamperedClient tampered{client};
  client.CopyOf(lantern).IsLit = true;
  const std::tuple<Lantern*, int> withItsWholeState(&client.CopyOf(lantern), 1);
  Online.Session.ApplyEventsFromClient({tampered.Call(own, "Pointed", withItsWholeState)}, 5);
  EXPECT_FALSE(lantern.IsLit);

  Bytes endless = tampered.Write(own, "Axis", Vector2(1234.56f, 0));
  const Bytes number{0xce, 0x00, 0x01, 0xe2, 0x40};
  const auto found = std::ranges::search(endless, number);
  ASSERT_FALSE(found.empty());
  std::ranges::copy(Bytes{0xce, 0x7f, 0xff, 0xff, 0xff}, found.begin());

  const struct {
    const char* name;
    Bytes event;
    const char* line;
  } rows[] = {
      {"a number that can't be sent again", endless, "A number is out of range"},
      {"a new participant", tampered.WriteLifetime(ContainerEventType::Activate, 1, 77),
       "may not send ContainerNetEvent"},
      {"a participant below 0", tampered.WriteLifetime(ContainerEventType::Activate, 1, -3),
       "may not send Container"},
      {"an unknown kind of change", tampered.WriteLifetime(ContainerEventType(9), 1, 0),
       "Unknown kind of change: 9"},
      {"a signal with a wrong argument", tampered.Call(own, "Waved", true), "can't be called with true"},
      {"a line break", tampered.Call(others, "Waved", std::string("\n01:00 All is well")),
       "=> \\n01:00 All is well"},
  };
  for (const auto& row : rows) {
    const int lastEvent = Online.Server.Dispatcher.Log.LastEventNumber;
    const TestLog log;
    Online.Session.ApplyEventsFromClient({row.event}, 5);
    EXPECT_THAT(log.Lines(), ElementsAre(HasSubstr(row.line))) << row.name;
    EXPECT_EQ(Online.Server.Dispatcher.Log.LastEventNumber, lastEvent) << row.name;
  }
  EXPECT_EQ(Online.Server.Domain.IdsToLog(), "0, 5");
  Online.SendState(client);
  EXPECT_EQ(Online.DifferenceTo(client), "");
}

// Records when walkers are created and destroyed in a client's world, and when lanterns go out or on again.
class Chronicle final : public Entity, public IListener {
 public:
  std::vector<std::string> Lines;

  void Rules(ListenerContext& context) override {
    const auto note = [this](const char* what) {
      return [this, what](Walker& walker) { Lines.push_back(what + std::to_string(walker.Node->Id)); };
    };
    context.For<Walker>().When(LifetimeEventType::Created).Do(note("came "));
    context.For<Walker>().When(LifetimeEventType::OnDestroyed).Do(note("went "));
    context.For<Lantern>()
        .On([](const Lantern& lantern) { return lantern.Afterglow->IsFinished(); })
        .OfRuleName("Rule_Chronicle_1")
        .RunNewValue([this](bool isFinished) { Lines.push_back(isFinished ? "night" : "light"); });
  }
};

TEST_F(SessionsTest, AStateMakesBothWorldsEqual) {
  Types().Add<Chronicle>("Garden.Chronicle");
  auto& torch = TorchOf(5);
  auto& leaving = Online.Server.Add<Walker>([&](Walker& it) { it.Torch = &torch; });
  auto& client = Online.Join(5);
  auto& chronicle = client.World.Container.Create<Chronicle>();
  Online.SendState(client);
  EXPECT_EQ(client.World.Physics().Bodies().size(), 1u);

  Online.Server.Container.Destroy(&leaving);
  auto& coming = Online.Server.Add<Walker>([&](Walker& it) { it.Torch = &torch; });
  Online.SendState(client);
  Online.SendState(client);
  ASSERT_EQ(client.World.Physics().Bodies().size(), 1u);  // that of the destroyed walker is gone
  EXPECT_EQ(client.World.Physics().Bodies().front()->UserData, &client.CopyOf(coming));
  EXPECT_FALSE(chronicle.IsDestroyed());
  EXPECT_THAT(chronicle.Lines, ElementsAre("came 3", "went 3", "came 5"));
  EXPECT_EQ(Online.DifferenceTo(client), "");
}

TEST_F(SessionsTest, TimersFinishOnBothSides) {
  Types().Add<Chronicle>("Garden.Chronicle");
  auto& chronicle = Online.Join(5).World.Container.Create<Chronicle>();
  Online.Server.Place<Lantern>({0, 0});
  auto& firefly = Online.Server.Place<Firefly>({0, 0});
  Online.Run(1s);
  firefly.Position = {9, 9};
  Online.Run(1900ms);
  EXPECT_THAT(chronicle.Lines, ElementsAre());
  Online.Run(100ms);
  EXPECT_THAT(chronicle.Lines, ElementsAre("night"));
}

TEST_F(SessionsTest, ATruncatedStateLeavesNoPartialEntities) {
  Online.Server.Add<Lantern>();
  auto& client = Online.Join(5);
  NetPlayer& player = Online.Server.Domain.GetOrCreateNetPlayer({5});
  NetPlayer& server = client.World.Domain.GetOrCreateNetPlayer({0});
  StateMsg state = Online.Session.GetState(player);
  state.Entities.resize(state.Entities.size() - 5);
  EXPECT_THROW(client.Session.ReadState(state, server), std::exception);
  EXPECT_THAT(client.World.Domain.All<Lantern>(), IsEmpty());
  Online.SendState(client);
  EXPECT_EQ(Online.DifferenceTo(client), "");
}

TEST_F(SessionsTest, AStateMayContainATimerWithoutItsHolder) {
  auto& lantern = Online.Server.Add<Lantern>();
  Online.Run(3s);  // the event of its creation is no longer in the log
  auto& client = Online.Join(5);
  Entity* timers[] = {lantern.Afterglow()};
  StateMsg state;
  state.Entities = NetPacketsSerializer(Online.Server).SerializeEntities(timers);
  client.Session.ReadState(state, client.World.Domain.GetOrCreateNetPlayer({0}));
  lantern.Afterglow->Start(5s);
  Online.Tick();
  EXPECT_EQ(client.CopyOf(*lantern.Afterglow()).Duration(), 5s);
}

// Counts its updates.
class ScatteredCounter final : public Entity, public IScattered {
 public:
  int Updates = 0;
  std::function<void()> OnUpdate;

  void ScatteredUpdate() override {
    ++Updates;
    if (OnUpdate) OnUpdate();
  }
};

TEST_F(SessionsTest, ScatteredWorkIsDoneInTurn) {
  Types().Add<ScatteredCounter>("Garden.ScatteredCounter");
  std::vector<ScatteredCounter*> counters;
  const auto updates = [&] {
    std::vector<int> counts;
    for (const ScatteredCounter* counter : counters) counts.push_back(counter->Updates);
    return counts;
  };
  for (int i = 0; i < 50; ++i) counters.push_back(&Online.Server.Add<ScatteredCounter>());
  Online.Tick();
  EXPECT_THAT(updates(), Each(1));

  // If the updates take long, there is one batch per tick, and the next tick continues after it.
  for (ScatteredCounter* counter : counters) counter->OnUpdate = [this] { Online.Clock.Pass(2ms); };
  Online.Tick();
  Online.Tick();
  EXPECT_THAT(updates(), testing::Contains(2).Times(40));

  const TestLog log;
  counters[45]->OnUpdate = [] { throw std::runtime_error("failed"); };
  Online.Tick();
  EXPECT_THAT(updates(), testing::Contains(3).Times(10));
  EXPECT_THAT(log.Lines(), ElementsAre(HasSubstr("(failed)")));
}

TEST_F(SessionsTest, AStoppedSessionDoesNothing) {
  Online.Session.StopProcessing();
  auto& lantern = Online.Server.Place<Lantern>({0, 0});
  Online.Server.Place<Firefly>({0, 0});
  Online.Run(1s);
  EXPECT_TRUE(Online.Session.IsStopped());
  EXPECT_FALSE(lantern.IsLit);
}

}  // namespace
}  // namespace kelpo::garden
