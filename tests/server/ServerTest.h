#pragma once

#include <gmock/gmock.h>

#include "foundation/fixtures/TestClock.h"
#include "machine/TempFolder.h"
#include "server/GameServer.h"
#include "server/fixtures/Prepare.h"
#include "server/fixtures/RawClient.h"

namespace kelpo {

// Matches that last 20 s while this object exists.
struct ShortMatches : ChangedPlayableSet {
  ShortMatches()
      : ChangedPlayableSet([](DefinitionsDto& it) {
          for (LevelDef& level : it.LevelDefs) level.DurationInSeconds = 20;
        }) {}
};

// The system's time, which can be set while another clock goes on.
struct AdjustableClock final : IClock {
  explicit AdjustableClock(const IClock& clock) : Clock(clock) {}
  DateTime Now() const override { return Clock.Now() + Ahead; }

  const IClock& Clock;
  TimeSpan Ahead{};
};

// A server and its clients in one thread, on a clock that only Run moves.
class ServerTest : public testing::Test {
 protected:
  void Run(TimeSpan time) {
    constexpr TimeSpan Step = 50ms;
    for (TimeSpan passed{}; passed <= time; passed += Step) {
      _server->Run({});
      _clock.Pass(Step);
    }
  }
  void Restart() {
    _server.reset();
    _server = MakeServer();
  }

  // Lets this time pass while the players stand still in their match.
  template <typename TPlayers = std::initializer_list<RawClient*>>
  void Play(const TPlayers& players, TimeSpan time) {
    for (; time > 0s; time -= 1s) {
      for (const auto& player : players) player->Send(ReadyMsg());
      Run(950ms);
    }
  }

  // A new player with a profile, in the menu.
  std::unique_ptr<RawClient> Player(const std::string& name) {
    auto player = std::make_unique<RawClient>(_network.MakeClient);
    player->LogIn("device of " + name);
    player->Join(RoomTypeCode::Null);
    CreateProfileRequest request;
    request.UserName = name;
    player->Send(std::move(request));
    player->Join(RoomTypeCode::Meta);  // the tutorial comes first
    player->Join(RoomTypeCode::Meta);
    player->Send(GetProfileRequest());
    Run({});
    player->TakeMessageIds();
    return player;
  }

  // The profile as the server has stored it.
  UserProfileEntry Stored(std::int64_t player) {
    UserProfileEntry stored;
    _server->Store.Update(player, [&](UserProfileEntry& profile) { stored = profile; });
    return stored;
  }

  TempFolder _folder;
  TestClock _clock;
  AdjustableClock _wallClock{_clock};
  MemoryNetwork _network;
  std::unique_ptr<GameServer> _server = MakeServer();

 private:
  std::unique_ptr<GameServer> MakeServer() {
    PrepareServer();
    return std::make_unique<GameServer>(
        GameServer::Options{.DataFolder = _folder.Path(), .Role = UserRoleCode::Admin}, _network.MakeServer,
        _clock, _wallClock);
  }
};

}  // namespace kelpo
