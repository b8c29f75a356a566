#include "definitions/DropDef.h"
#include "definitions/LevelDef.h"
#include "definitions/StuffDef.h"
#include "entities/Container.h"
#include "match/NamedTimers.h"
#include "match/Timer.h"
#include "match/level/ActivityTracker.h"
#include "match/level/Collector.h"
#include "match/level/Pickup.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"

// The part of Player that picks things up and transfers kelpos to collectors.
namespace kelpo {
namespace {

constexpr int CollectorCheckMs = 300;
constexpr float CollectorMaxTransferDist = 1;

// The pickup's Value is a percentage: returns that part of `whole`, rounded up.
float Share(const Pickup& pickup, float whole) { return std::ceil(pickup.DropDef().Value * 0.01f * whole); }

}  // namespace

bool Player::CanPickUp(const Pickup& pickup) const {
  const StuffDef& stuff = pickup.DropDef().StuffDef();
  if (IsDead || pickup.PickedBy != nullptr || !stuff.Is(StuffTypeCode::ArenaResource)) return false;
  switch (ArenaResourceType(stuff.SlotId)) {
    case ArenaResourceType::Kelpos:
      return Kelpos < Profile->KelpoCapacity();
    case ArenaResourceType::Health:
      return Health < MaxHealth();
    case ArenaResourceType::Ammo: {
      const BaseWeapon* weapon = GetUltimateWeapon();
      return weapon != nullptr && weapon->Ammo < weapon->MaxAmmo();
    }
    case ArenaResourceType::TutorialPistol:
    case ArenaResourceType::TutorialMinigun:
      return true;
  }
  return false;
}

bool Player::PickUp(Pickup& pickup) {
  if (!CanPickUp(pickup)) return false;
  pickup.PickedBy = Profile;
  switch (ArenaResourceType(pickup.DropDef().StuffDef().SlotId)) {
    case ArenaResourceType::Kelpos:
      Kelpos = std::min(Kelpos + Mathf::ToInt(pickup.DropDef().Value), Profile->KelpoCapacity());
      break;
    case ArenaResourceType::Health:
      Health = Mathf::Min(Health + Share(pickup, MaxHealth()), MaxHealth());
      break;
    case ArenaResourceType::Ammo: {
      BaseWeapon& weapon = *GetUltimateWeapon();
      const int more = Mathf::ToInt(Share(pickup, float(weapon.MaxAmmo())));
      weapon.Refill(std::min(weapon.Ammo + more, weapon.MaxAmmo()));
      break;
    }
    default:  // the tutorial's script handles the others
      break;
  }
  return true;
}

void Player::ScatteredUpdate() {
  if (!NamedTimers->Cooldown("player:checkCollectors", CollectorCheckMs)) return;
  CheckCollectorsAvailability();
  if (AvailableCollector != nullptr) StartTransferKelpos();
}

float Player::DistanceToCollector(const Collector& collector) const {
  return Mathf::Max(Vector2::Distance(ServerPosition(), collector.Position) - Radius, 0.0f);
}

void Player::CheckCollectorsAvailability() {
  Collector* nearest = nullptr;
  if (Kelpos > 0 && !CannotAct()) {
    for (Collector* collector : GetAll<Collector>()) {
      if (collector->IsBeingLoaded || DistanceToCollector(*collector) > CollectorMaxTransferDist) continue;
      const auto distance = [this](const Collector& it) {
        return (it.Position() - ServerPosition()).SqrMagnitude();
      };
      if (nearest == nullptr || distance(*collector) < distance(*nearest)) nearest = collector;
    }
  }
  if (nearest == nullptr) return StopTransferringKelpos();
  if (AvailableCollector != nullptr && AvailableCollector != nearest)
    AvailableCollector->RemoveDeliveringPlayer(*this);
  AvailableCollector = nearest;
  nearest->AddDeliveringPlayer(*this);
}

void Player::StartTransferKelpos() {
  if (Kelpos == 0 || IsTransferringKelpos || KelposBeforTransfering != 0) return;
  KelposBeforTransfering = Kelpos;
  IsTransferringKelpos = true;
  StartPackTransfer(AvailableCollector->CollectorInfo());
}

void Player::StartPackTransfer(const CollectorInfo& collector, TimeSpan delay) {
  const float milliseconds = Profile->KelpoSpeed() * float(collector.TransferPackLoadTimeMs);
  PackTransferTimer->Restart(std::chrono::milliseconds(Mathf::ToInt(milliseconds)) - delay);
}

void Player::TransferOnePack() {
  // The pack had to wait for this tick. The next one makes up for it, or small upgrades would change nothing.
  const TimeSpan delay = PackTransferTimer->Elapsed() - PackTransferTimer->Duration();
  CheckCollectorsAvailability();
  if (AvailableCollector == nullptr) return;
  Collector& collector = *AvailableCollector;
  const CollectorInfo& info = collector.CollectorInfo();
  const int count = std::min({info.TransferPackSize, Kelpos(), collector.RemainingCapacity()});
  if (count > 0) {
    KelposCollected.Call({this, &collector, count});
    collector.TransferKelpos(count);  // may destroy the collector
    Kelpos -= count;
    ActivityTracker->KelposCollected(*this, count);
  }
  if (Kelpos > 0 && AvailableCollector != nullptr && AvailableCollector->RemainingCapacity() > 0) {
    StartPackTransfer(info, delay);
  } else {
    StopTransferringKelpos();
  }
}

void Player::StopTransferringKelpos() {
  if (AvailableCollector != nullptr) AvailableCollector->RemoveDeliveringPlayer(*this);
  AvailableCollector = nullptr;
  if (!IsTransferringKelpos) return;
  PackTransferTimer->Stop();
  IsTransferringKelpos = false;
  KelposBeforTransfering = 0;
}

}  // namespace kelpo
