#pragma once

#include "ui/events/GameEvent.h"

namespace kelpo {

// Game events of the login, the menus and the tutorial, for analytics and sounds.

struct GameEventChestOpened final : GameEvent<IGameEventWithParams> {
  explicit GameEventChestOpened(int chestId) : GameEvent({{{"chest_id", chestId}}}) {}
};

struct GameEventMatchIsStarting final : GameEvent<IGameEventWithParams> {
  GameEventMatchIsStarting(int players, int bots) : GameEvent({{{"players", players}, {"bots", bots}}}) {}
};

struct GameEventProfileNameIsChanged final : IGameEvent {};
struct GameEventTutorialStarted final : IGameEvent {};
struct GameEventTutorialFinished final : IGameEvent {};

// An error that the player can't continue after.
struct GameEventFailure final : GameEvent<IGameEventWithParams> {
  enum class Code {
    Unknown = 0,
    UnableToParseDefs = 1,
    NoServersFound = 2,
    OldClientVersion = 3,
    UnknownDiscoveryError = 4,
    ResourceSystemInit = 1000,
    BaseResourcesLoad = 1001,
    ViewsWarmUp = 1003,
    ClearCache = 1004,
    NetworkDiscoveryError = 2000,
    DisconnectByPing = 2001,
    DisconnectByServer = 2002,
    ServerNotFound = 2003,
    GetTutorialPlayerError = 3000,
  };

  explicit GameEventFailure(Code code) : GameEvent({{{"code", static_cast<int>(code)}}}) {}
};

void RegisterClientGameEvents();

}  // namespace kelpo
