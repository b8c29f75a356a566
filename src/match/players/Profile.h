#pragma once

#include <memory>

#include "entities/MList.h"
#include "entities/MSet.h"
#include "entities/Signal.h"

namespace kelpo {

class BaseWeapon;
class PerkBase;
class PlayerScores;
class ProfileData;
struct BackPackDef;
struct SkinDef;
struct WeaponDef;

enum class ProfileState { NotInGame, Connected };

// A participant of the match: who he is, what he is equipped with, what he does and what he has achieved.
class Profile final : public Entity {
 public:
  Property<ProfileData*> Info{this, "Info", Replicated};
  Property<struct NetId> NetId{this, "NetId", Replicated};
  Property<MList<BaseWeapon*>*> Weapons{this, "Weapons", Replicated};
  Property<MList<PerkBase*>*> Perks{this, "Perks", Replicated};
  Property<PlayerScores*> Results{this, "Results", Replicated};
  Property<class Input*> Input{this, "Input", Replicated};
  Property<ProfileState> State{this, "State", Replicated};
  Property<MAll<Profile*>*> Profiles{this, "Profiles", Replicated};

  // His numbers. Each side makes them from the definitions when he starts there; rules wait for them.
  Property<std::shared_ptr<class AttributeSet>> AttributeSet{this, "AttributeSet"};
  const WeaponDef* StandardWeaponDef = nullptr;
  const WeaponDef* UltimateWeaponDef = nullptr;
  const struct BackPackDef* BackPackDef = nullptr;
  bool IsEmbeddedBot = false;  // steered from inside this process

  int MaxHealth() const;
  float MoveSpeed() const;
  int KelpoCapacity() const;
  // Factors, already inverted: multiply.
  float KelpoSpeed() const;          // on the time that a hand-over takes
  float OthersPerkDuration() const;  // on the time that an effect lasts on him
  float Armor() const;               // on the damage that he takes

  const struct SkinDef& SkinDef() const;
  bool IsCurrent() const;  // this client's own player
  int Aggression() const;  // his share of all points, in percent

  void InitForBot();     // from now on he is steered from inside this process
  void CooldownPerks();  // of all his perks, from the start
  void Reset();          // at the end of the match
};

}  // namespace kelpo
