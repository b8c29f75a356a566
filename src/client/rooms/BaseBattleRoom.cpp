#include "client/rooms/BaseBattleRoom.h"

#include "client/login/GameController.h"
#include "definitions/Configuration.h"
#include "foundation/LogManager.h"
#include "foundation/Wrapping.h"
#include "match/JoinMatch.h"

namespace kelpo {

BaseBattleRoom::BaseBattleRoom(GameController& client, JoinRoomDescriptor descriptor,
                               std::vector<ContextType> supportedContexts, int locationId)
    : BaseRoom(client, std::move(descriptor), std::move(supportedContexts)),
      RoomIdentity{locationId, Type()},
      SharedCore(std::make_shared<AntiCore>(NetIdOf(client.User.UserId).Id)),
      _coroutineTag(client.Services.Routines.NewCoroutineTag()) {
  Core.LoopProvider.Init(FrameDuration());
}

TimeSpan BaseBattleRoom::FrameDuration() {
  return std::chrono::milliseconds(GlobalConfiguration::Shared().FpsDelta());
}

void BaseBattleRoom::Dispose() {
  BaseRoom::Dispose();
  Client.Services.Routines.KillCoroutines(_coroutineTag);
}

void BaseBattleRoom::RunClock() { Client.Services.Routines.RunCoroutine(Clock(), _coroutineTag); }

Coroutine BaseBattleRoom::Clock() {
  const int start = CurrentFrame();
  int last = 0;
  while (true) {
    co_yield 0;
    const int frameId = WrapSubtract(CurrentFrame(), start);
    if (frameId == last) continue;
    last = frameId;
    try {
      Tick(frameId);
    } catch (const std::exception& error) {
      Error(LogOf<BaseBattleRoom>(), "loop error", error);
    }
  }
}

int BaseBattleRoom::CurrentFrame() const {
  static const DateTime unixStart = ParseDateTime("1970-01-01T00:00:00Z");
  return static_cast<int>((Client.Services.Clock.Now() - unixStart) / FrameDuration());
}

}  // namespace kelpo
