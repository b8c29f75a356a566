#pragma once

#include <memory>

#include "client/rooms/BaseRoom.h"
#include "client/rooms/RoomIdentity.h"
#include "match/AntiCore.h"

namespace kelpo {

// A room with a match in it. The match starts when its view is ready.
class BaseBattleRoom : public BaseRoom {
 public:
  const struct RoomIdentity RoomIdentity;
  // The match world on the player's side. The match's view owns it, too, since it can outlive the room.
  const std::shared_ptr<AntiCore> SharedCore;
  AntiCore& Core = *SharedCore;

  // Called when the view is ready; starts the match.
  virtual void StartSession() = 0;

  void Dispose() override;

 protected:
  BaseBattleRoom(GameController& client, JoinRoomDescriptor descriptor,
                 std::vector<ContextType> supportedContexts, int locationId);

  // Starts calling Tick once per tick of the match, but at most once per rendered frame: missed ticks are
  // skipped. Tick times are whole multiples of FrameDuration() in Unix time.
  void RunClock();
  virtual void Tick(int frameId) = 0;

  static TimeSpan FrameDuration();

 private:
  Coroutine Clock();
  int CurrentFrame() const;

  const std::uint64_t _coroutineTag;
};

}  // namespace kelpo
