#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "definitions/PerkDef.h"
#include "definitions/StatusEffectDef.h"
#include "foundation/Vector2.h"
#include "match/AttributeSet.h"
#include "match/Timer.h"

namespace kelpo {

class Player;

// An ability that a player can cast at a point of the arena. After each use it needs time to cool down.
class PerkBase : public Entity {
 public:
  // All registered perks, by the name that they have in definitions: that of BaitPerk is "Bait".
  static std::map<std::string, const TypeDescriptor*> Classes();

  Property<int> PerkDefId{this, "PerkDefId", Replicated};
  Property<int> PerkLevel{this, "PerkLevel", Replicated};
  Property<Timer*> CooldownTimer{this, "CooldownTimer", Replicated};

  const struct PerkDef& PerkDef() const;
  // Milliseconds.
  int Duration() const { return Mathf::ToInt(ValueOf(AttributeType::PerkDuration)); }
  int Cooldown() const {
    return _cooldownOverride.value_or(Mathf::ToInt(ValueOf(AttributeType::PerkCooldown)));
  }
  float Radius() const { return ValueOf(AttributeType::PerkRadius); }
  float Distance() const { return ValueOf(AttributeType::PerkDistance); }  // how far a player may cast it

  // Replaces the definition's cooldown. If `isReady`, the perk can be used at once, else a cooldown starts.
  void SetCooldown(int ms, bool isReady);
  void Reload() { CooldownTimer->Start(std::chrono::milliseconds(Cooldown())); }
  bool IsReloading() const { return CooldownTimer != nullptr && CooldownTimer->IsInProgress(); }

  virtual void Apply(Player& applier, Vector2 target) = 0;

 protected:
  PerkBase() = default;

  // Applies the effect to the targets that the perk's definition names.
  void ApplyStatusEffect(Player& applier, Vector2 target, StatusEffectType type) const;
  // Returns the other living players within the perk's radius.
  std::vector<Player*> FindOtherPlayers(const Player& applier, Vector2 target) const;

 private:
  float ValueOf(AttributeType type) const { return _attributes.GetCurrentValue(type, PerkDef(), PerkLevel); }

  mutable ItemAttributes _attributes;
  std::optional<int> _cooldownOverride;
};

}  // namespace kelpo
