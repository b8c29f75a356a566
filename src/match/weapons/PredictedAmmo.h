#pragma once

#include <vector>

#include "match/StepInterfaces.h"

namespace kelpo {

class BaseWeapon;

// The ammunition of a weapon whose shots the client predicts. Client and server count the rounds separately,
// without messages. The server sends its count only when the client's may be another.
class PredictedAmmo {
 public:
  explicit PredictedAmmo(BaseWeapon& weapon) : _weapon(weapon) {}

  // Call it in each update of the player, before any shot: takes over what was changed elsewhere.
  void Update(UpdateSide side);
  void UseRound(UpdateSide side);
  // Call it on the server at the end of each update.
  void CorrectClient();
  // Call it at the start of each life of the player.
  void Reset(UpdateSide side);

 private:
  BaseWeapon& _weapon;
  int _counted = 0;            // differs from the weapon's Ammo when that was changed elsewhere
  std::vector<int> _onTheWay;  // on the client: the ticks of the shots that the server doesn't know yet

  // On the server, in the last update.
  bool _couldAct = false;  // the player
  int _lastTick = 0;       // of the client
  int _sinceRound = 2;     // updates since a round was used
  int _reportedIn = -1;    // the server's tick in which the client was last sent its ammunition
};

}  // namespace kelpo
