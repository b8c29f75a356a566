#include "client/ClientGameEvents.h"

#include "ui/events/GameEventBus.h"

namespace kelpo {

void RegisterClientGameEvents() {
  RegisterGameEvents<GameEventChestOpened, GameEventMatchIsStarting, GameEventProfileNameIsChanged,
                     GameEventFailure>("Game.Client.GameEvents");
  RegisterGameEvents<GameEventTutorialStarted, GameEventTutorialFinished>("Game.Client.GameEvents.Tutorial");
}

}  // namespace kelpo
