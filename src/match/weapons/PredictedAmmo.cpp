#include "match/weapons/PredictedAmmo.h"

#include <algorithm>
#include <utility>

#include "match/AntiCore.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"

namespace kelpo {

void PredictedAmmo::Update(UpdateSide side) {
  std::erase_if(_onTheWay, [&player = _weapon.Player](int tick) {
    return player->CannotAct() || tick <= player->ServerState->FrameIdx;
  });
  if (_weapon.Ammo == _counted) return;
  if (IncludesServer(side)) _reportedIn = _weapon.Player->World->CurrentFrameId;
  // The server doesn't know yet what the client has shot since.
  if (IncludesClient(side)) _weapon.Ammo.SetLocally(std::max(_weapon.Ammo - int(_onTheWay.size()), 0));
  _counted = _weapon.Ammo;
}

void PredictedAmmo::UseRound(UpdateSide side) {
  if (_weapon.UnlimitedAmmo()) return;
  _weapon.Ammo.SetLocally(_weapon.Ammo - 1);
  _counted = _weapon.Ammo;
  _sinceRound = 0;
  if (side == UpdateSide::Client) _onTheWay.push_back(_weapon.Player->World->CurrentFrameId);
}

// The client has also counted shots that the server doesn't make: before it knew that the player can't act
// any more, and in ticks that the server has merged with the next one after a delay.
void PredictedAmmo::CorrectClient() {
  const Player& player = *_weapon.Player;
  const bool hasStopped = std::exchange(_couldAct, !player.CannotAct()) && !_couldAct;
  const int tick = player.Profile->Input->FrameIdx;
  const bool hasSkipped = std::exchange(_lastTick, tick) < tick - 1;
  // The client miscounts if it reads a correction together with the server's next message, which already
  // covers another shot. So it gets the number again when the shooting pauses.
  const bool hasPaused = _sinceRound++ == 1;
  if (hasStopped || hasPaused || (hasSkipped && !_weapon.UnlimitedAmmo()))
    _reportedIn = player.World->CurrentFrameId;
  // Once more after each shot in the same tick of the server, as the client gets only the last number.
  if (_reportedIn == player.World->CurrentFrameId) _weapon.Refill(_weapon.Ammo);
}

// A death can be over before the client learns of it. The server doesn't make the shots in between.
void PredictedAmmo::Reset(UpdateSide side) {
  if (side == UpdateSide::Client)
    _onTheWay.clear();
  else
    _weapon.Refill(_weapon.Ammo);
}

}  // namespace kelpo
