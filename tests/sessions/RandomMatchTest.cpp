#include <gtest/gtest.h>

#include <random>

#include "replication/fixtures/ReplicaHouse.h"
#include "sessions/fixtures/OnlineGarden.h"
#include "support/LongRun.h"
#include "support/TestLog.h"

namespace kelpo::garden {
namespace {

using house::Lamp;
using house::Museum;
using house::Room;

// Adds up the signals of all lamps in its world. The other side doesn't know this class.
class SignalCounter final : public Entity, public IListener {
 public:
  int Count = 0;

  void Rules(ListenerContext& context) override {
    context.For<Lamp>()
        .On([](const Lamp& lamp) { return lamp.Flickered; })
        .OfRuleName("Rule_SignalCounter_1")
        .Called([this](int times) { Count += times; });
  }
};

// Makes random changes of all kinds to random entities.
class RandomChanges {
 public:
  RandomChanges(TestMatch& match, unsigned seed) : _match(match), _random(seed) {}

  void MakeOne() {
    const std::function<void()> changes[] = {
        [&] { _match.Add<Room>([&](Room& it) { it.Title = "room " + std::to_string(Draw(100)); }); },
        [&] { _match.Add<Lamp>(); },
        [&] { _match.Add<Museum>([&](Museum& it) { it.Partner = &Any<Museum>(); }); },
        [&] { _match.Place<Lantern>(Somewhere()); },
        [&] { Destroy<Room>(); },
        [&] { Destroy<Lamp>(); },
        [&] { Destroy<Museum>(); },
        [&] { Destroy<Lantern>(); },
        [&] { Destroy<Firefly>(); },

        [&] { Any<Lamp>().SwitchOn(); },
        [&] { Any<Lamp>().Flickered.Call(Draw(9)); },
        [&] { Any<Museum>().IsOpen = Draw(2) == 0; },
        [&] { Any<Museum>().Floor = std::int8_t(Draw(200) - 100); },
        [&] { Any<Museum>().Guests += Draw(1000) - 500; },
        [&] { Any<Museum>().Age = std::int64_t(Draw(9)) << 40; },
        [&] { Any<Museum>().Warmth = float(Draw(10000)) / 77; },
        [&] { Any<Museum>().Motto = std::string(std::size_t(Draw(40)), 'x'); },
        [&] { Any<Museum>().Closing = Draw(100000) * 170us; },
        [&] { Any<Museum>().Door = Somewhere(); },
        [&] { Any<Museum>().Yard = Rect(float(Draw(9)), 1, 2, 3); },
        [&] { Any<Museum>().Mood = Draw(2) == 0 ? house::Mood::Calm : house::Mood::Loud; },
        [&] { Any<Museum>().Exit = Draw(3) == 0 ? nullptr : &Any<Lamp>(); },

        [&] { Any<Room>().Light = Draw(3) == 0 ? nullptr : &Any<Lamp>(); },
        [&] { Any<Room>().Spares->Insert(0, &Any<Lamp>()); },
        [&] { Any<Room>().Spares->Add(&Any<Lamp>()); },
        [&] { Any<Room>().Spares->Remove(&Any<Lamp>()); },
        [&] { Any<Room>().Spares->Refill({&Any<Lamp>(), &Any<Lamp>(), &Any<Lamp>()}); },
        [&] { Any<Room>().Spares->Clear(); },
        [&] { Any<Room>().Neighbours->Add(&Any<Room>()); },
        [&] { Any<Room>().Neighbours->Remove(&Any<Room>()); },
        [&] { Any<Room>().Neighbours->Clear(); },
        [&] { Any<Room>().Prices->Set(Draw(5), Draw(100)); },
        [&] { Any<Room>().Prices->Remove(Draw(5)); },
        [&] { Any<Room>().Prices->Clear(); },

        [&] { _pool.GetOrCreate([&](Firefly& it) { it.Position = Somewhere(); }); },
        [&] { Any<Firefly>().Position = Somewhere(); },
        [&] { Any<Firefly>().Die(); },
    };
    changes[std::size_t(Draw(int(std::size(changes))))]();
  }

 private:
  int Draw(int count) { return int(_random() % unsigned(count)); }
  Vector2 Somewhere() { return {float(Draw(500)) / 100, float(Draw(500)) / 100}; }

  template <typename T>
  T& Any() {
    const std::vector<T*> all = _match.Domain.All<T>();
    return all.empty() ? _match.Add<T>() : *all[std::size_t(Draw(int(all.size())))];
  }
  template <typename T>
  void Destroy() {
    _match.Container.Destroy(&Any<T>());
  }

  TestMatch& _match;
  ModelPool<Firefly>& _pool = _match.Add<ModelPool<Firefly>>();
  std::mt19937 _random;
};

struct RandomMatchTest : testing::TestWithParam<int> {
  static void SetUpTestSuite() {
    house::RegisterReplicaHouse();
    Types().Add<SignalCounter>("Garden.SignalCounter");
  }

  OnlineGarden Online;
  SignalCounter& OnServer = Online.Server.Add<SignalCounter>();
  house::Clock& Clock = Online.Server.Add<house::Clock>();
  RandomChanges Changes{Online.Server, unsigned(GetParam())};
};

TEST_P(RandomMatchTest, AllWorldsAreEqualAfterEachTick) {
  OnlineGarden::Client& first = Online.Join(5);
  const SignalCounter& onClient = first.World.Container.Create<SignalCounter>();
  OnlineGarden::Client* late = nullptr;
  const TestLog log;

  for (int tick = 0; tick < 1000; ++tick) {
    if (tick == 100) Online.SendState(*(late = &Online.Join(6)));
    for (int i = 0; i < 5; ++i) Changes.MakeOne();
    Clock.Now = Online.Server.LoopProvider.GameNow;
    Online.Tick();

    ASSERT_EQ(Online.DifferenceTo(first), "") << "tick " << tick;
    ASSERT_EQ(late == nullptr ? "" : Online.DifferenceTo(*late), "") << "tick " << tick;
    ASSERT_EQ(onClient.Count, OnServer.Count);
  }
  EXPECT_EQ(log.Lines(), std::vector<std::string>());
}

// Randomly removes, swaps, truncates and damages events.
void Corrupt(List<Bytes>& events, std::mt19937& random) {
  for (std::size_t i = 0; i < events.size(); ++i) {
    Bytes& event = events[i];
    switch (random() % 40) {
      case 0:
        events.erase(events.begin() + std::ptrdiff_t(i));
        break;
      case 1:
        std::swap(event, events[random() % events.size()]);
        break;
      case 2:
        event.resize(random() % event.size());
        break;
      case 3:
        event[random() % event.size()] = std::uint8_t(random());
        break;
      default:
        break;
    }
  }
}

TEST_P(RandomMatchTest, AStateRepairsTheDamageOfBadEvents) {
  OnlineGarden::Client& client = Online.Join(5);
  std::mt19937 random{unsigned(GetParam())};
  client.Session.AlterEvents = [&](List<Bytes>& events) { Corrupt(events, random); };

  for (int round = 0; round < 50; ++round) {
    for (int tick = 0; tick < 20; ++tick) {
      for (int i = 0; i < 5; ++i) Changes.MakeOne();
      Online.Tick();
    }
    Online.SendState(client);
    ASSERT_EQ(Online.DifferenceTo(client), "") << "round " << round;
  }
}

const int FirstSeed = FromEnvironment("SEED", 1);
INSTANTIATE_TEST_SUITE_P(Seeds, RandomMatchTest, testing::Range(FirstSeed, FirstSeed + Times(3)));

}  // namespace
}  // namespace kelpo::garden
