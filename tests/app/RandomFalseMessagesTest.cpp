#include <gtest/gtest.h>

#include <algorithm>
#include <random>

#include "app/fixtures/TestGame.h"
#include "app/fixtures/WholeGame.h"
#include "definitions/ConfigurationOfServer.h"
#include "match/enemies/Enemy.h"
#include "match/level/ActivityTracker.h"
#include "match/level/Collector.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "protocol/fixtures/RandomMessages.h"
#include "support/LongRun.h"

namespace kelpo {
namespace {

// Makes random messages about a match that are well-formed but false.
class FalseMessageMaker {
 public:
  int Draw(int count) { return int(_random() % unsigned(count)); }
  template <typename TItems>
  const auto& Any(const TItems& items) {
    return items[std::size_t(Draw(int(std::size(items))))];
  }

  // Makes up to `count` false events about the entities that `choose` returns.
  List<Bytes> MakeEvents(AntiCore& world, int count, const std::function<Entity*()>& choose) {
    _world = &world;
    List<Bytes> events = Empty;
    for (; count > 0; --count) {
      try {
        if (const auto event = MakeEvent(*Checked(choose())))
          events.push_back(NetPacketsSerializer(world).SerializeEvent(*event));
      } catch (const std::exception&) {
      }
    }
    return events;
  }

  // Makes a full state with some of the entities.
  StateMsg MakeState(AntiCore& world) {
    StateMsg state;
    std::vector<Entity*> some;
    for (Node* node : world.Domain.Nodes()) {
      if (node->NetPlayer->Id.Id != 0 || node->Metatype->Id == 0 || Draw(8) == 0) continue;
      state.EntityDescriptions.push_back({node->Id, 0});
      if (Draw(2) == 0) some.push_back(node->Entity);
    }
    state.Entities = NetPacketsSerializer(world).SerializeEntities(some);
    return state;
  }

  // A random entity. All classes are equally likely, as most entities are kelpos.
  Entity* RandomEntity(const AntiCore& world, const std::function<bool(Entity&)>& isAllowed) {
    std::map<const Metatype*, std::vector<Entity*>> all;
    for (const Node* node : world.Domain.Nodes()) {
      if (node->NetPlayer->Id.Id == 0 && node->Metatype->Id != 0 && isAllowed(*node->Entity))
        all[node->Metatype].push_back(node->Entity);
    }
    return all.empty() ? nullptr : Any(std::next(all.begin(), Draw(int(all.size())))->second);
  }

 private:
  template <typename T>
  T* Some() {
    const auto all = _world->Domain.All<T>();
    return all.empty() || Draw(4) == 0 ? nullptr : Any(all);
  }
  int Number() {
    constexpr int Odd[] = {0, 1, -1, 2, 3, 99, 255, -128, 1000, 100'000'000, -100'000'000};
    return Draw(2) == 0 ? Draw(40) : Any(Odd);
  }
  float Real() {
    constexpr float Odd[] = {0, 0.01f, -0.01f, 1, -1, 0.5f, 7, 100, -1000, 2e7f, -2e7f};
    return Any(Odd);
  }
  Vector2 Place() { return {Real(), Real()}; }
  bool Coin() { return Draw(2) == 0; }

  // A random value that fits, or none.
  Value RandomValue(const std::function<bool(const Value&)>& isWanted) {
    const std::string texts[] = {"", "x", std::string(5000, 'x'), "{0}", "\xff\xfe", "a\nb"};
    const Value all[] = {Number(),
                         std::int8_t(Number()),
                         std::uint8_t(Number()),
                         std::int64_t(Number()),
                         Real(),
                         Coin(),
                         Any(texts),
                         TimeSpan(std::chrono::milliseconds(Number())),
                         Place(),
                         Rect(Real(), Real(), Real(), Real()),
                         NetId{Draw(8) - 2},
                         MatchState(Draw(6) - 1),
                         PlayerGameState(Draw(4) - 1),
                         ProfileState(Draw(4) - 1),
                         EnemyState(Draw(6) - 1),
                         EnemyDescriptor{Number(), Number()},
                         std::tuple(Coin(), Number()),
                         std::tuple(std::uint8_t(Number()), Place()),
                         std::tuple(Some<Player>(), Some<Collector>(), Number()),
                         DeathReason{Some<Profile>(), Some<Profile>(), Some<Actor>()},
                         ActivityScoreInfo{{Draw(8) - 2}, ScoreType(Draw(5) - 1), Number(), Some<Actor>()}};
    const auto found = std::ranges::find_if(all, isWanted);
    return found == std::end(all) ? Value() : *found;
  }

  std::optional<AnyNetEvent> MakeEvent(Entity& entity) {
    const auto by = [&](auto event) {
      event.Sender = &entity;
      return event;
    };
    const Metatype& type = *entity.Node->Metatype;
    if (Draw(12) == 0) {
      const int id = entity.Node->Id + (Coin() ? Draw(1000) : 0);
      return ContainerNetEvent{{}, ContainerEventType(Draw(3)), id, {0}, &type};
    }
    if (auto* collection = dynamic_cast<PrimitiveCollection*>(&entity)) {
      if (collection->IsEmpty() || Draw(6) == 0) return by(CollectionSimpleNetEvent());
      const auto entry = Any(collection->Entries());
      return by(CollectionItemNetEvent{
          {}, ItemEventType(Draw(2)), Draw(6) - 1, entry.JointId - Draw(3), entry.Item, entry.Key});
    }
    if (type.Joints().empty()) return {};
    const PropertyJoint& joint = Any(type.Joints());
    if (joint.Type->Kind == PropertyKind::Signal)
      return by(SignalNetEvent{{}, &joint, RandomValue(joint.Type->AcceptsArguments)});
    if (joint.Type->Kind == PropertyKind::Service) return {};
    const Value old = joint.Read(entity);
    if (joint.Type->Kind != PropertyKind::Link)
      return by(FieldChangedNetEvent{
          {}, &joint, RandomValue([&](const Value& it) { return it.Type() == old.Type(); })});
    const auto fits = [&](Entity& it) { return joint.Target->Accepts(it); };
    return by(FieldChangedNetEvent{{}, &joint, Draw(3) == 0 ? Value() : Value(RandomEntity(*_world, fits))});
  }

  std::mt19937 _random{unsigned(FromEnvironment("SEED", 1))};
  AntiCore* _world = nullptr;
};

// Two clients send false events about everything that they may change.
TEST(RandomFalseMessages, FromOtherPlayersDontEndTheMatch) {
  FalseMessageMaker maker;
  for (int round = 0; round < Times(1); ++round) {
    // A new game each time, as the server disconnects players who send too many.
    TestGame game(1 + maker.Draw(3));
    ServerConfig config;
    config.BotService = {4000, 4000};  // the queue waits for the cheaters
    GlobalConfiguration::SetServer(std::move(config));
    SelfPlayer cheaters[] = {{"Loki", game.Clock, game.Network.MakeClient},
                             {"Reineke", game.Clock, game.Network.MakeClient}};
    int together = 0;
    for (int i = 0; i < 300; ++i) {
      game.Run(100ms);
      for (SelfPlayer& cheater : cheaters) {
        for (int frame = 0; frame < 6; ++frame) cheater.Stage.RunFrame(16ms);
        if (cheater.Match() == nullptr) continue;
        AntiCore& world = cheater.Match()->Core;
        const auto isOwn = [&](Entity& it) {
          const auto* input = dynamic_cast<const Input*>(&it);
          return input != nullptr && input->OwnerId == world.Domain.CurrentNetPlayer->Id;
        };
        ReadyMsg message;
        message.NetControllersEvents =
            maker.MakeEvents(world, 2, [&] { return maker.RandomEntity(world, isOwn); });
        cheater.Client.Api.ReadyMessage(std::move(message));
        together += game.World() != nullptr;
      }
    }
    EXPECT_GT(together, 0);
    EXPECT_TRUE(game.RunTo(MatchState::InProgress));
  }
}

TEST(RandomFalseMessages, FromTheServerDontEndTheGame) {
  FalseMessageMaker maker;
  for (int round = 0; round < Times(1); ++round) {
    // A new game each time, as the messages may end the connection.
    TestGame game(1 + maker.Draw(3));
    std::size_t sent = 0;
    for (int i = 0; i < 150; ++i) {
      game.Run(100ms);
      PlayerSession* session = game.Server->Find(1);
      if (game.World() == nullptr || session == nullptr) continue;
      AntiCore& world = *game.World();
      EventsMsg message;
      message.Events = maker.MakeEvents(
          world, maker.Draw(8), [&] { return maker.RandomEntity(world, [](Entity&) { return true; }); });
      sent += message.Events.size();
      session->Send(std::move(message));
      if (maker.Draw(50) == 0) session->Send(maker.MakeState(world));
      if (i % 30 == 0) game.Look();  // draws the picture
    }
    EXPECT_GT(sent, 0u);  // no checks of the match, as anything may have happened in it
  }
}

// The server sends all kinds of messages, which also moves the player between all rooms.
TEST(RandomFalseMessages, FromTheServerDontEndTheGameInMenus) {
  RandomMessages messages(FromEnvironment("SEED", 1), {1, 2, 3, 7, 1001, 2001, 2005, 3001, 4001, 5000, 5001});
  for (int round = 0; round < Times(1); ++round) {
    WholeGame game;
    game.BeginInMenu();
    for (int i = 0; i < 60; ++i) {
      game.Run(50ms);
      for (const char* button :
           {"Button", "Arsenal", "Card", "Chests", "Open", "Location", "Shop", "Close"}) {
        if (messages.Chance(20) && game.Hand.FindOrNull(button) != nullptr) game.Hand.Tap(button);
      }
      PlayerSession* session = game.Server().Find(1);
      for (int sent = 0; session != nullptr && sent < 5; ++sent) {
        const auto message = messages.Next();
        // This message ends the game for good: it needs an update.
        if (message->ClassType() != PlayerMessage::Type::VersionCheckFail) session->Send(*message);
      }
    }
    game.StopServer();
    ASSERT_TRUE(game.RunTo("MessageBox"));
    game.StartServer();
    game.Run(500ms);  // a tap right after the last one, in the same place, would be ignored
    game.Hand.Tap("Button");
    EXPECT_TRUE(game.RunTo("TitleScreen"));
  }
}

}  // namespace
}  // namespace kelpo
