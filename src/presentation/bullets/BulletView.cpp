#include "presentation/bullets/BulletView.h"

#include "definitions/BaseDataFacade.h"
#include "definitions/CommonSettings.h"
#include "match/players/Profile.h"
#include "presentation/GameCamera.h"

namespace kelpo {

void AnyBulletView::OnStart() {
  Dress(*Body, Weapon().WeaponDef().Bullet->Skeleton());
  Body->SwitchTo("idle", 0);
}

void AnyBulletView::Rules(ListenerContext& context) {
  const ViewRules rules(*this, context);
  rules(3, [](const Actor& it) { return it.IsDead(); }).Do(&AnyBulletView::ShowLife);
}

void AnyBulletView::ShowLife(bool isDead) {
  Object().SetActive(!isDead);
  // A bullet can hit something before the next frame. Then it bursts here.
  if (!isDead) Place().SetPosition(Model->Position());
  if (isDead && _isFlying)
    BulletExplosionView::Show(*Explosions, *Weapon().WeaponDef().Bullet, EndPosition());
  _isFlying = _isNew = !isDead;
}

void AnyBulletView::OnUpdate() {
  if (!_movement) _movement.emplace(Place()).SetStart(Model->Position);
  const Flight flight = CurrentFlight();
  _movement->Update(*Model, Model->Position, flight.Velocity);
  if (std::exchange(_isNew, false)) _movement->SetStart(StartPosition());
  // When flying to the left it is mirrored, so that its highlights stay on top.
  const float side = flight.Direction.x < 0 ? -1.0f : 1.0f;
  const float angle = Mathf::Atan2(side * flight.Direction.y, side * flight.Direction.x) * Mathf::Rad2Deg;
  Transform& body = Body->Owner().Transform();
  body.LocalScale = {side * flight.Size, flight.Size, 1};
  body.LocalAngles = {0, 0, angle};
}

void BulletView::OnStart() {
  AnyBulletView::OnStart();
  Body->Owner().Transform().LocalPosition = {0, Shown().Height(), 0};
}

// Foam grows on its way.
AnyBulletView::Flight BulletView::CurrentFlight() const {
  const Bullet& bullet = Shown();
  const float growth =
      dynamic_cast<const FoamBlasterBullet*>(&bullet) == nullptr
          ? 1
          : bullet.Radius() / BaseDataFacade::Instance().CommonSettings->FoamBlaster->MinRadius;
  return {bullet.Direction, bullet.Velocity, Weapon().WeaponDef().Bullet->Scale * growth};
}

bool PDBulletView::IsSeen(const PDBullet& bullet) {
  return bullet.Node->IsNetEntity() != bullet.OwnerProfile->IsCurrent();
}

// The bullets of a running player start behind the figure. They are shown to leave the barrel.
Vector2 PDBulletView::StartPosition() const {
  const auto* camera = Node->Domain->Get<GameCamera>();
  const PlayerView* self = camera == nullptr ? nullptr : camera->PlayerView();
  const bool isOwn = self != nullptr && Shown().OwnerProfile->IsCurrent();
  return Model->Position() + (isOwn ? self->Lead() : Vector2());
}

AnyBulletView::Flight PDBulletView::CurrentFlight() const {
  return {Shown().Direction, Shown().VelocityToView, Weapon().WeaponDef().Bullet->Scale};
}

}  // namespace kelpo
