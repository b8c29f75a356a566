#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "physics/QuibWorld.h"
#include "sessions/fixtures/TestSessions.h"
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
    return Party.Server.Add<Torch>([=](Torch& it) { it.OwnerId = NetId{player}; });
  }

  GardenParty Party;
};

// Follows a player's input to the server and to the other player.
TEST_F(SessionsTest, OnePlayersInputReachesTheOthers) {
  auto& torch = TorchOf(5);
  auto& walker = Party.Server.Add<Walker>([&](Walker& it) { it.Torch = &torch; });
  auto& anna = Party.Join(5);
  auto& bert = Party.Join(6);
  Party.Tick();

  anna.CopyOf(torch).Axis = {5, 0};
  anna.CopyOf(torch).IsRaised = true;
  Party.Tick();
  const Vector2 moved = anna.CopyOf(walker).Position();
  EXPECT_NEAR(moved.x, 0.5f, 0.001f);  // predicted at once
  EXPECT_EQ(bert.CopyOf(walker).Position(), Vector2(0, 0));
  Party.Tick();
  EXPECT_EQ(walker.ServerPosition(), moved);  // to the last bit
  EXPECT_EQ(bert.CopyOf(walker).Position(), Vector2(0.5f, 0));
  EXPECT_TRUE(bert.CopyOf(torch).IsRaised);
  EXPECT_FALSE(anna.CopyOf(torch).IsRaised);  // ignores the echo of her own input
  Party.Tick();
  EXPECT_FALSE(bert.CopyOf(torch).IsRaised);
  EXPECT_EQ(Party.DifferenceTo(bert), "");
  EXPECT_THAT(anna.Session.EventsToServer, IsEmpty());
}

TEST_F(SessionsTest, BadEventsAreSkipped) {
  auto& guest = Party.Join(5);
  auto& a = Party.Server.Add<Firefly>();
  auto& b = Party.Server.Add<Firefly>();
  auto& c = Party.Server.Add<Firefly>();
  Party.Tick();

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
      {"of nobody", [](Bytes& event) { event[event.size() - 2] = 99; }, "Can't find entity with id:99"},
  };
  float brightness = 0;
  for (const auto& row : rows) {
    const TestLog log;
    guest.Session.AlterEvents = [&](List<Bytes>& events) { row.spoil(events[1]); };
    const float before = b.Brightness;
    ++brightness;
    for (Firefly* each : {&a, &b, &c}) each->Brightness = brightness;
    Party.Tick();
    EXPECT_THAT(log.Lines(), ElementsAre(AllOf(HasSubstr("Error GameSessionBase"), HasSubstr(row.line))))
        << row.name;
    EXPECT_EQ(guest.CopyOf(a).Brightness, brightness) << row.name;
    EXPECT_EQ(guest.CopyOf(b).Brightness, before) << row.name;
    EXPECT_EQ(guest.CopyOf(c).Brightness, brightness) << row.name;
    guest.Session.AlterEvents = nullptr;
    b.Brightness.Report(brightness);
    Party.Tick();
  }
}

// Events of a client that has been tampered with.
struct TamperedClient {
  GardenParty::Guest& Guest;
  NetPacketsSerializer Serializer{Guest.World};

  Bytes Write(const Entity& there, const char* property, Value value) {
    return Send(there, FieldChangedNetEvent{{}, JointOf(there, property), std::move(value), {}});
  }
  Bytes Call(const Entity& there, const char* signal, Value arguments) {
    return Send(there, SignalNetEvent{{}, JointOf(there, signal), std::move(arguments)});
  }
  Bytes WriteLifetime(ContainerEventType type, int id, int netPlayer) {
    return Serializer.SerializeEvent(
        ContainerNetEvent{{}, type, id, NetId{netPlayer}, &Metatype::Get<Torch>()});
  }

 private:
  static const PropertyJoint* JointOf(const Entity& there, const char* name) {
    return there.Node->Metatype->FindJoint(name);
  }
  template <typename TEvent>
  Bytes Send(const Entity& there, TEvent event) {
    event.Sender = &Guest.CopyOf(there);
    return Serializer.SerializeEvent(event);
  }
};

TEST_F(SessionsTest, ClientsMayChangeOnlyWhatTheyControl) {
  auto& own = TorchOf(5);
  auto& others = TorchOf(6);
  auto& walker = Party.Server.Add<Walker>([&](Walker& it) { it.Torch = &own; });
  auto& guest = Party.Join(5);
  Party.Tick();

  TamperedClient client{guest};
  const TestLog log;
  Party.Session.ApplyEventsFromClient(
      {client.Write(others, "Axis", Vector2(9, 9)), client.Write(walker, "IsDead", true),
       client.WriteLifetime(ContainerEventType::Destroy, own.Node->Id, 0),
       client.Write(own, "OwnerId", NetId{6}), Bytes{0x07}, client.Write(own, "Axis", Vector2(1, 0))},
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
  auto& lantern = Party.Server.Add<Lantern>();
  auto& guest = Party.Join(5);
  Party.Tick();

  TamperedClient client{guest};
  guest.CopyOf(lantern).IsLit = true;
  const std::tuple<Lantern*, int> withItsWholeState(&guest.CopyOf(lantern), 1);
  Party.Session.ApplyEventsFromClient({client.Call(own, "Pointed", withItsWholeState)}, 5);
  EXPECT_FALSE(lantern.IsLit);

  Bytes endless = client.Write(own, "Axis", Vector2(1234.56f, 0));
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
      {"a new participant", client.WriteLifetime(ContainerEventType::Activate, 1, 77),
       "may not send ContainerNetEvent"},
      {"a participant below 0", client.WriteLifetime(ContainerEventType::Activate, 1, -3),
       "may not send Container"},
      {"an unknown kind of change", client.WriteLifetime(ContainerEventType(9), 1, 0),
       "Unknown kind of change: 9"},
      {"a signal with a wrong argument", client.Call(own, "Waved", true), "can't be called with true"},
      {"a line break", client.Call(others, "Waved", std::string("\n01:00 All is well")),
       "=> \\n01:00 All is well"},
  };
  for (const auto& row : rows) {
    const int lastEvent = Party.Server.Dispatcher.Log.LastEventNumber;
    const TestLog log;
    Party.Session.ApplyEventsFromClient({row.event}, 5);
    EXPECT_THAT(log.Lines(), ElementsAre(HasSubstr(row.line))) << row.name;
    EXPECT_EQ(Party.Server.Dispatcher.Log.LastEventNumber, lastEvent) << row.name;
  }
  EXPECT_EQ(Party.Server.Domain.IdsToLog(), "0, 5");
  Party.SendState(guest);
  EXPECT_EQ(Party.DifferenceTo(guest), "");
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
  auto& leaving = Party.Server.Add<Walker>([&](Walker& it) { it.Torch = &torch; });
  auto& guest = Party.Join(5);
  auto& chronicle = guest.World.Container.Create<Chronicle>();
  Party.SendState(guest);
  EXPECT_EQ(guest.World.Physics().Bodies().size(), 1u);

  Party.Server.Container.Destroy(&leaving);
  auto& coming = Party.Server.Add<Walker>([&](Walker& it) { it.Torch = &torch; });
  Party.SendState(guest);
  Party.SendState(guest);
  ASSERT_EQ(guest.World.Physics().Bodies().size(), 1u);  // that of the destroyed walker is gone
  EXPECT_EQ(guest.World.Physics().Bodies().front()->UserData, &guest.CopyOf(coming));
  EXPECT_FALSE(chronicle.IsDestroyed());
  EXPECT_THAT(chronicle.Lines, ElementsAre("came 3", "went 3", "came 5"));
  EXPECT_EQ(Party.DifferenceTo(guest), "");
}

TEST_F(SessionsTest, TimersFinishOnBothSides) {
  Types().Add<Chronicle>("Garden.Chronicle");
  auto& chronicle = Party.Join(5).World.Container.Create<Chronicle>();
  Party.Server.Place<Lantern>({0, 0});
  auto& firefly = Party.Server.Place<Firefly>({0, 0});
  Party.Run(1s);
  firefly.Position = {9, 9};
  Party.Run(1900ms);
  EXPECT_THAT(chronicle.Lines, ElementsAre());
  Party.Run(100ms);
  EXPECT_THAT(chronicle.Lines, ElementsAre("night"));
}

TEST_F(SessionsTest, ATruncatedStateLeavesNoPartialEntities) {
  Party.Server.Add<Lantern>();
  auto& guest = Party.Join(5);
  NetPlayer& player = Party.Server.Domain.GetOrCreateNetPlayer({5});
  NetPlayer& server = guest.World.Domain.GetOrCreateNetPlayer({0});
  StateMsg state = Party.Session.GetState(player);
  state.Entities.resize(state.Entities.size() - 5);
  EXPECT_THROW(guest.Session.ReadState(state, server), std::exception);
  EXPECT_THAT(guest.World.Domain.All<Lantern>(), IsEmpty());
  Party.SendState(guest);
  EXPECT_EQ(Party.DifferenceTo(guest), "");
}

TEST_F(SessionsTest, AStateMayContainATimerWithoutItsHolder) {
  auto& lantern = Party.Server.Add<Lantern>();
  Party.Run(3s);  // the event of its creation is no longer in the log
  auto& guest = Party.Join(5);
  Entity* timers[] = {lantern.Afterglow()};
  StateMsg state;
  state.Entities = NetPacketsSerializer(Party.Server).SerializeEntities(timers);
  guest.Session.ReadState(state, guest.World.Domain.GetOrCreateNetPlayer({0}));
  lantern.Afterglow->Start(5s);
  Party.Tick();
  EXPECT_EQ(guest.CopyOf(*lantern.Afterglow()).Duration(), 5s);
}

class Dreamer final : public Entity, public IScattered {
 public:
  int Dreams = 0;
  std::function<void()> Dream;

  void ScatteredUpdate() override {
    ++Dreams;
    if (Dream) Dream();
  }
};

TEST_F(SessionsTest, ScatteredWorkIsDoneInTurn) {
  Types().Add<Dreamer>("Garden.Dreamer");
  std::vector<Dreamer*> dreamers;
  const auto dreams = [&] {
    std::vector<int> counts;
    for (const Dreamer* dreamer : dreamers) counts.push_back(dreamer->Dreams);
    return counts;
  };
  for (int i = 0; i < 50; ++i) dreamers.push_back(&Party.Server.Add<Dreamer>());
  Party.Tick();
  EXPECT_THAT(dreams(), Each(1));

  // Without any time, one batch is updated per tick, and the next tick continues after it.
  Party.Server.LoopProvider.FrameDuration = {};
  Party.Tick();
  Party.Tick();
  EXPECT_THAT(dreams(), testing::Contains(2).Times(40));

  const TestLog log;
  dreamers[45]->Dream = [] { throw std::runtime_error("a nightmare"); };
  Party.Tick();
  EXPECT_THAT(dreams(), testing::Contains(3).Times(10));
  EXPECT_THAT(log.Lines(), ElementsAre(HasSubstr("(a nightmare)")));
}

TEST_F(SessionsTest, AStoppedSessionDoesNothing) {
  Party.Session.StopProcessing();
  auto& lantern = Party.Server.Place<Lantern>({0, 0});
  Party.Server.Place<Firefly>({0, 0});
  Party.Run(1s);
  EXPECT_TRUE(Party.Session.IsStopped());
  EXPECT_FALSE(lantern.IsLit);
}

}  // namespace
}  // namespace kelpo::garden
