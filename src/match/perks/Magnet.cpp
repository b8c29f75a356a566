#include "match/perks/Magnet.h"

#include "match/NamedTimers.h"
#include "match/level/Pickup.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"

namespace kelpo {
namespace {

constexpr float PickUpDistance = 1;
constexpr float PullInSpeed = 4;

}  // namespace

void Magnet::Step() {
  if (NamedTimers->Delay("death", Duration)) {
    DestroySelf();
    return;
  }
  if (NamedTimers->Cooldown("pull_in_check", 200)) {
    for (Pickup* pickup : GetAll<Pickup>()) TryPullPickup(*pickup);
  }
  PickupKelpos();
}

void Magnet::TryPullPickup(Pickup& pickup) {
  if (pickup.IsDead || pickup.PickedBy != nullptr || pickup.Magnet != nullptr) return;
  if (Vector2::Distance(Position, pickup.Position) >= Radius || !OwnerPlayer->CanPickUp(pickup)) return;
  pickup.Velocity = (Position() - pickup.Position()).Normalized() * PullInSpeed;
  pickup.Magnet = this;
  _pulled.push_back(&pickup);
}

// Pickups that the owner can't take at the moment stay at the magnet.
void Magnet::PickupKelpos() {
  for (Pickup* pickup : std::vector(_pulled)) {
    if (Vector2::Distance(Position, pickup->Position) > PickUpDistance) continue;
    if (OwnerPlayer->PickUp(*pickup)) {
      std::erase(_pulled, pickup);
      pickup->Die();
    } else {
      pickup->Velocity = Vector2::Zero;
    }
  }
}

void Magnet::OnFinish() {
  for (Pickup* pickup : _pulled) {
    if (pickup->IsDestroyed()) continue;
    pickup->Velocity = Vector2::Zero;
    pickup->Magnet = nullptr;
  }
  _pulled.clear();
}

}  // namespace kelpo
