#include "match/perks/PerkBase.h"

#include <stdexcept>

#include "match/perks/BaitPerk.h"
#include "match/perks/FreezePerk.h"
#include "match/perks/InkPerk.h"
#include "match/perks/MagnetPerk.h"
#include "match/perks/WallPerk.h"
#include "match/weapons/Weapon.h"

namespace kelpo {
namespace {

[[noreturn]] void NotBuilt(const char* what) {
  throw std::logic_error(std::string(what) + " isn't built yet");
}

}  // namespace

const PerkDef& PerkBase::PerkDef() const { NotBuilt("PerkBase::PerkDef"); }
int PerkBase::Duration() const { NotBuilt("PerkBase::Duration"); }
int PerkBase::Cooldown() const { NotBuilt("PerkBase::Cooldown"); }
float PerkBase::Radius() const { NotBuilt("PerkBase::Radius"); }
float PerkBase::Distance() const { NotBuilt("PerkBase::Distance"); }
void PerkBase::Reload() { NotBuilt("PerkBase::Reload"); }
void BaitPerk::Apply(Player&, Vector2) { NotBuilt("BaitPerk::Apply"); }
void FreezePerk::Apply(Player&, Vector2) { NotBuilt("FreezePerk::Apply"); }
void InkPerk::Apply(Player&, Vector2) { NotBuilt("InkPerk::Apply"); }
void MagnetPerk::Apply(Player&, Vector2) { NotBuilt("MagnetPerk::Apply"); }
void WallPerk::Apply(Player&, Vector2) { NotBuilt("WallPerk::Apply"); }

void Weapon::SharedUpdate(bool, bool, bool) { NotBuilt("Weapon::SharedUpdate"); }

}  // namespace kelpo
