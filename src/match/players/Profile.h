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

// A participant of the match: their name, equipment, input and scores.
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

  // The participant's attributes, as changed by the equipment. Client and server each compute them when the
  // profile starts there. Before that, reading one of the numbers below throws NullReference.
  Property<std::shared_ptr<class AttributeSet>> AttributeSet{this, "AttributeSet"};
  Link<const WeaponDef> StandardWeaponDef = nullptr;
  Link<const WeaponDef> UltimateWeaponDef = nullptr;
  Link<const struct BackPackDef> BackPackDef = nullptr;
  bool IsEmbeddedBot = false;  // controlled from inside this process

  int MaxHealth() const { return Mathf::ToInt(ValueOf(AttributeType::PlayerMaxHealth)); }
  float MoveSpeed() const { return ValueOf(AttributeType::PlayerMovementSpeed); }
  int KelpoCapacity() const { return Mathf::ToInt(ValueOf(AttributeType::PlayerKelpoCapacity)); }
  // Factors on the time to transfer kelpos, on the duration of status effects on the player, and on damage to
  // the player.
  float KelpoSpeed() const { return 1 / ValueOf(AttributeType::PlayerKelpoSpeed); }
  float OthersPerkDuration() const { return 1 / ValueOf(AttributeType::PlayerOthersPerkDuration); }
  float Armor() const { return 1 / ValueOf(AttributeType::PlayerArmor); }

  const struct SkinDef& SkinDef() const;
  bool IsCurrent() const;  // this client's own player
  int Aggression() const;  // the share of all participants' points, in percent

  void InitForBot();     // from now on controlled from inside this process
  void CooldownPerks();  // starts the cooldown of all perks
  void Reset();          // called at the end of the match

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
};

}  // namespace kelpo
