#pragma once

#include <memory>

#include "entities/MList.h"
#include "entities/MSet.h"
#include "match/AttributeSet.h"

namespace kelpo {

class BaseWeapon;
class PerkBase;
class PlayerScores;
class ProfileData;
struct BackPackDef;
struct PerkDef;
struct SkinDef;
struct WeaponDef;

enum class ProfileState { NotInGame, Connected };

// A participant of the match: who he is, what he is equipped with, what he does and what he has achieved.
class Profile final : public Entity, public IManagedLifetime, public IClientManagedLifetime {
 public:
  Property<ProfileData*> Info{this, "Info", Replicated};
  Property<struct NetId> NetId{this, "NetId", Replicated};
  Property<MList<BaseWeapon*>*> Weapons{this, "Weapons", Replicated};
  Property<MList<PerkBase*>*> Perks{this, "Perks", Replicated};
  Property<PlayerScores*> Results{this, "Results", Replicated};
  Property<class Input*> Input{this, "Input", Replicated};
  Property<ProfileState> State{this, "State", Replicated};
  Property<MAll<Profile*>*> Profiles{this, "Profiles", Replicated};

  // His equipment in numbers. Each side takes it from the definitions when he starts there; until then
  // whoever reads one of the numbers below finds no value.
  Property<std::shared_ptr<class AttributeSet>> AttributeSet{this, "AttributeSet"};
  Link<const WeaponDef> StandardWeaponDef = nullptr;
  Link<const WeaponDef> UltimateWeaponDef = nullptr;
  Link<const struct BackPackDef> BackPackDef = nullptr;
  bool IsEmbeddedBot = false;  // steered from inside this process

  int MaxHealth() const { return Mathf::ToInt(ValueOf(AttributeType::PlayerMaxHealth)); }
  float MoveSpeed() const { return ValueOf(AttributeType::PlayerMovementSpeed); }
  int KelpoCapacity() const { return Mathf::ToInt(ValueOf(AttributeType::PlayerKelpoCapacity)); }
  // Factors: on the time of a hand-over, on the time that an effect lasts on him, on the damage he takes.
  float KelpoSpeed() const { return 1 / ValueOf(AttributeType::PlayerKelpoSpeed); }
  float OthersPerkDuration() const { return 1 / ValueOf(AttributeType::PlayerOthersPerkDuration); }
  float Armor() const { return 1 / ValueOf(AttributeType::PlayerArmor); }

  const struct SkinDef& SkinDef() const;
  bool IsCurrent() const;  // this client's own player
  int Aggression() const;  // his share of all points, in percent

  void InitForBot();     // from now on he is steered from inside this process
  void CooldownPerks();  // of all his perks, from the start
  void Reset();          // at the end of the match

  void OnStart() override { CreateInventory(false); }
  void OnFinish() override {}
  // The weapons and perks come from the server.
  void OnStartClient() override { CreateInventory(true); }
  void OnFinishClient() override {}

 private:
  float ValueOf(AttributeType type) const { return Checked(AttributeSet().get())->GetCurrentValue(type); }

  void CreateInventory(bool isClient);
  void CreateWeapon(const WeaponDef& def, int level);
  template <typename T>
  void CreateWeapon(const WeaponDef& def, int level);
  void CreatePerk(const PerkDef& def, int level);
  template <typename T>
  void CreatePerk(const PerkDef& def, int level);
};

}  // namespace kelpo
