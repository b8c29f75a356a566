#pragma once

#include <memory>

#include "client/rooms/BaseRoom.h"
#include "client/rooms/RoomIdentity.h"
#include "match/AntiCore.h"

namespace kelpo {

// A room with a match in it. The match waits until somebody can show it.
class BaseBattleRoom : public BaseRoom {
 public:
  const struct RoomIdentity RoomIdentity;
  // The player's world. Whoever shows it shares it, as a room can end before its picture.
  const std::shared_ptr<AntiCore> SharedCore;
  AntiCore& Core = *SharedCore;

  // All that is to be seen is ready: the match may go on.
  virtual void StartSession() = 0;

  void Dispose() override;

 protected:
  BaseBattleRoom(GameController& client, JoinRoomDescriptor descriptor,
                 std::vector<ContextType> supportedContexts, int locationId);

  // From now on Tick is called in each frame of the match, but only once in a frame of the game: what is
  // missed is left out. The frames have whole multiples of their length in Unix time.
  void RunClock();
  virtual void Tick(int frameId) = 0;

  static TimeSpan FrameDuration();

 private:
  Coroutine Clock();
  int FrameOfNow() const;

  const std::uint64_t _coroutineTag;
};

}  // namespace kelpo
