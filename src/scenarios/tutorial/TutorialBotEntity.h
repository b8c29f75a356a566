#pragma once

#include <string>

#include "entities/Interfaces.h"
#include "entities/Property.h"
#include "foundation/Vector2.h"
#include "match/StepInterfaces.h"

namespace kelpo {

class Container;
class Player;

// Whoever lacks an item of these gets another one.
struct TutorialBotSettings {
  int Id = 0;  // his own is below 0 in any case
  Vector2 SpawnPosition;
  std::string Name;
  int SkinId = 0;
  int WeaponId = 0;
  int UltimateWeaponId = 0;
};

// Steers the opponent at the end of the tutorial: he stands there and aims at the player, with an empty
// weapon.
class TutorialBotEntity final : public Entity, public ISteppable, public IClientServerIsolated {
 public:
  Property<class Profile*> Profile{this, "Profile", Replicated};

  // Brings him into the match.
  static TutorialBotEntity& Spawn(Container& match, const TutorialBotSettings& settings);

  int OwnerId() const;
  void Kill();  // for good

  void Step() override;

 private:
  const Player* FindPlayerToAim() const;

  Player* _player = nullptr;
};

}  // namespace kelpo
