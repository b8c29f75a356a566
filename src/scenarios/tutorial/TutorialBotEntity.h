#pragma once

#include <string>

#include "entities/Interfaces.h"
#include "entities/Property.h"
#include "foundation/Vector2.h"
#include "match/StepInterfaces.h"

namespace kelpo {

class Container;
class Player;

// An item that isn't defined is replaced by another one of its kind.
struct TutorialBotSettings {
  int Id = 0;  // the bot always gets the negative number
  Vector2 SpawnPosition;
  std::string Name;
  int SkinId = 0;
  int WeaponId = 0;
  int UltimateWeaponId = 0;
};

// Controls the opponent at the end of the tutorial, who stands and aims at the player with an empty weapon.
class TutorialBotEntity final : public Entity, public ISteppable, public IClientServerIsolated {
 public:
  Property<class Profile*> Profile{this, "Profile", Replicated};

  // Adds the opponent to the match.
  static TutorialBotEntity& Spawn(Container& match, const TutorialBotSettings& settings);

  int OwnerId() const;
  void Kill();  // the opponent doesn't respawn

  void Step() override;

 private:
  const Player* FindPlayerToAim() const;

  Player* _player = nullptr;
};

}  // namespace kelpo
