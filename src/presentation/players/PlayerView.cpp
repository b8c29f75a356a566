#include "presentation/players/PlayerView.h"

#include "client/contexts/PlayerDescriptor.h"
#include "definitions/SkinDef.h"
#include "engine/picture/SortingGroup.h"
#include "entities/MList.h"
#include "foundation/LogManager.h"
#include "foundation/Vector2Extention.h"
#include "match/effects/StatusEffectHolder.h"
#include "match/players/Input.h"
#include "match/players/PlayerState.h"
#include "match/players/Profile.h"
#include "match/weapons/FlameThrowerWeapon.h"
#include "match/weapons/LaserWeapon.h"
#include "match/weapons/PierceWeapon.h"
#include "presentation/MinimapIcon.h"
#include "presentation/players/AimView.h"
#include "presentation/players/PerkFlyingVisualization.h"
#include "presentation/players/PlayerViewInformer.h"
#include "presentation/players/PlayerViewSounds.h"
#include "presentation/things/CollectorView.h"
#include "skeletons/RigSkeletonManager.h"

namespace kelpo {

void PlayerView::OnStart() {
  _isCurrent = Model->Profile->IsCurrent();
  _figure.emplace(*Front, *Back, *Model);
  _aim.emplace(*Model);
  if (_isCurrent) {
    _ownMovement.emplace(*Model, Place());
    _ownShots.emplace(*Model);
  } else {
    _movement.emplace(Place());
    // Other players are drawn behind the local one, or they would hide the player's own figure.
    Object().GetOrAdd<SortingGroup>().SortingOffset = 0.3f;
  }
  const auto dress = [this](const std::shared_ptr<const RigSkeleton>& hero) {
    Dress(*Front, *hero->Front);
    Dress(*Back, *hero->Back);
    _figure->Reset();
  };
  const auto fail = [] { Error(LogOf<PlayerView>(), "Unable to create player rig"); };
  const auto looks = PlayerRigSkeletonDescriptor::FromDescription(PlayerDescriptor::Of(*Model->Profile),
                                                                  RigSkeletonType::FrontAndBack, false);
  Skeletons->Load(looks, dress, fail).AddTo(Alive);
  PlayerViewSounds = &Create<class PlayerViewSounds>(
      [this](class PlayerViewSounds& it) { it.Model = Model, it.PlayerView = this; });
  PlayerViewInformer = &Create<class PlayerViewInformer>(
      [this](class PlayerViewInformer& it) { it.Model = Model, it.PlayerView = this; });
  PerkFlyingVisualization = &Create<class PerkFlyingVisualization>(
      [this](class PerkFlyingVisualization& it) { it.Model = Model, it.PlayerView = this; });
  if (IsCurrent())
    AimView = &Create<class AimView>([this](class AimView& it) { it.Model = Model, it.PlayerView = this; });
  // Null if there is no picture of this skin: the player is only missing on the minimap.
  const auto face = Assets->Find<Sprite>("atlases_avatars/" + Model->Profile->SkinDef().Name);
  _minimapIcon = &AddMinimapIcon(*this, face, IsCurrent() ? 4 : 3, 30);
  _minimapIcon->SetActive(false);
  Object().SetActive(false);
}

void PlayerView::OnEnd() {
  if (_minimapIcon) _minimapIcon->Destroy();
}

void PlayerView::Rules(ListenerContext& context) {
  const ViewRules rules(*this, context);
  rules(1, [](const Player& it) { return it.KelposCollected; }).Do(&PlayerView::ShowDelivery);
  rules(2, [](const Player& it) {
    return it.StatusEffectHolder->StatusEffects();
  }).Do(&PlayerView::ShowStatusEffect);
  rules(3, [](const Player& it) { return it.WeaponUsed; }).Do(&PlayerView::NoteShot);
  rules(4, [](const Player& it) { return it.CurrentWeapon(); }).Do(&PlayerView::ShowWeapons);
  rules(5, [](const Player& it) { return it.Profile->Weapons(); }).Do(&PlayerView::ShowWeapons);
  rules(6, [](const Player& it) { return it.IsUsingWeapon(); }).Do([this](bool isUsed) {
    if (!isUsed) _figure->Shown().Stop(1, 0.25f);
  });
  rules(7, [](const Player& it) { return it.DamageReceived; }).Do(&PlayerView::ShowDamage);
  rules(8, [](const Player& it) { return it.IsDead(); }).Do(&PlayerView::ShowLife);
  rules(9, [](const PlayerView& it) {
    return it.DisableTimer->IsFinished();
  }).Do(&PlayerView::HideAfterDeath);
  rules(10, [](const PlayerView& it) { return it.AppearTimer->IsFinished(); }).Do(&PlayerView::Enable);
  rules(11, [](const Player& it) { return it.Profile->Input->ShootWasMade(); }).Do([this](bool isMade) {
    if (isMade && _ownShots) _ownShots->Add();
  });
}

// Life and death

void PlayerView::ShowLife(bool isDead) {
  if (!isDead) {
    Place().SetPosition(Model->ServerPosition());  // items that the player takes fly there from now on
    _shots.clear();                                // of the last life
    DisableTimer->Stop();
    AppearTimer->Start(200ms);
  } else {
    AppearTimer->Stop();
    if (_wasShown) ShowDeath();
  }
}

void PlayerView::Enable(bool isDue) {
  if (!isDue) return;
  Move(*Model->CurrentStateToView());
  Object().SetActive(true);
  _minimapIcon->SetActive(true);
  _figure->Reset();
  _aim.emplace(*Model);
  _weaponEffectName.clear();
  IsEnabled = _wasShown = true;
}

void PlayerView::ShowDeath() {
  IsEnabled = false;
  _minimapIcon->SetActive(false);
  const TimeSpan fall = Model->ForceDestroy ? TimeSpan() : _figure->Die();
  fall > TimeSpan() ? DisableTimer->Start(fall) : Object().SetActive(false);
}

void PlayerView::HideAfterDeath(bool isDeathShown) {
  if (!isDeathShown) return;
  auto& effect = Create<PlayerDeathEffectView>();
  effect.Place().SetPosition(Place().Position());
  effect.Appear();
  Object().SetActive(false);
}

// Actions and status effects

void PlayerView::ShowDelivery(const std::tuple<Player*, Collector*, int>& delivery) {
  for (CollectorView* view : Node->Domain->All<CollectorView>()) {
    if (view->Model != nullptr && view->Model() == std::get<1>(delivery))
      return PickupEffectView::Fly(*PickupEffects, "rigs_drops_kelpo", Place().FlatPosition(), *view,
                                   view->Shift());
  }
}

// A change of weapons interrupts a blow. It is shown again when the player takes the weapon and goes on, or
// when the server reports it, if it hasn't done so yet.
void PlayerView::ShowWeapons() {
  if (Model->IsDead) return;
  _figure->ShowWeapons();
  for (const BaseWeapon* weapon : *Model->Profile->Weapons) {
    if (!weapon->IsBlowPutOff()) continue;
    _figure->Shown().Stop(2, 0.1f);
    std::erase(_shots, weapon);
  }
  const BaseWeapon* weapon = Model->CurrentWeapon();
  const bool goesOn = weapon != nullptr && weapon->IsPerformingLongAttack;
  if (goesOn && !(_ownShots && _ownShots->IsAwaitingReportOf(*weapon))) _shots.push_back(weapon);
}

void PlayerView::NoteShot(const std::tuple<bool, int>& report) {
  const BaseWeapon* weapon = Model->CurrentWeapon();
  if (_ownShots) weapon = _ownShots->TakeReported(std::get<0>(report));
  if (weapon != nullptr && !weapon->IsBlowPutOff()) _shots.push_back(weapon);
}

// Called in the update after the shot: the figure has turned to the target by then, and the new direction of
// another player arrives right after their shot. After a change of weapons, only the shot itself is shown.
void PlayerView::ShowShot(const BaseWeapon& weapon) {
  const bool isStream = dynamic_cast<const FlameThrowerWeapon*>(&weapon) != nullptr ||
                        dynamic_cast<const LaserWeapon*>(&weapon) != nullptr;
  if (!isStream && weapon.IsCurrent() && !Model->CannotAct()) _figure->Shoot(AimDirection());
  if (const auto* crossbow = dynamic_cast<const PierceWeapon*>(&weapon)) ShowBolt(*crossbow);
}

// Only a visual effect: the bolt's hits have been handled already. The local player may aim elsewhere by now,
// so the bolt's own direction is used.
void PlayerView::ShowBolt(const PierceWeapon& crossbow) {
  const auto& bolt = crossbow.WeaponDef().Bullet;
  if (!bolt) return;
  const Vector2 way = IsCurrent() ? crossbow.Direction() : AimDirection().Normalized();
  const Vector2 start = Place().FlatPosition() + Vector2{0, bolt->Height} + way * WeaponShootEffect::Barrel;
  BulletExplosionView::Show(*Explosions, *bolt, start, Mathf::Atan2(way.y, way.x) * Mathf::Rad2Deg);
}

void PlayerView::ShowDamage() {
  if (!Model->StatusEffectHolder->IsActive(StatusEffectType::Freeze)) _figure->ShowDamage();
}

void PlayerView::ShowStatusEffect(const CollectionEvent& event) {
  if (event.Change == CollectionChange::Cleared) return;
  const bool isOn = event.Change == CollectionChange::Added;
  switch (event.Key.As<StatusEffectType>()) {
    case StatusEffectType::Bait:
      return ShowBait(isOn);
    case StatusEffectType::Shield:
      return ShowShield(isOn ? dynamic_cast<StatusEffectBase*>(event.Item.As<Entity*>()) : nullptr);
    case StatusEffectType::Freeze:
      return Freeze(isOn);
    case StatusEffectType::Ink:
      return _figure->SetInked(isOn);
    default:
      return;
  }
}

void PlayerView::ShowBait(bool isOn) {
  if (isOn && BaitEffect == nullptr) {
    BaitEffect = &Create<EffectView>([](EffectView& it) { it.EffectName = "bait"; });
    AttachEffect(*BaitEffect);
  }
  if (BaitEffect == nullptr) return;
  if (isOn) return BaitEffect->Appear();
  Model->IsDead ? BaitEffect->ForceDisable() : BaitEffect->Disappear();
}

void PlayerView::ShowShield(const StatusEffectBase* shield) {
  if (shield != nullptr && ShieldEffect == nullptr) {
    ShieldEffect = &Create<PlayerShieldEffectView>();
    AttachEffect(*ShieldEffect);
  }
  if (ShieldEffect == nullptr) return;
  if (shield == nullptr) return ShieldEffect->ForceDisable();
  ShieldEffect->ShieldEffectDuration = shield->DurationMs;
  ShieldEffect->Appear();
}

// The effect is drawn over the player and moves with them.
void PlayerView::AttachEffect(EffectView& effect) {
  effect.Object().SetParent(&Object(), Keep::LocalPlace);
  effect.Object().GetOrAdd<SortingGroup>().SortingOrder = 1;
}

void PlayerView::Freeze(bool isFrozen) {
  isFrozen ? Painting->TurnOn(PaintingEffect::Frozen) : Painting->TurnOff(PaintingEffect::Frozen);
  _figure->SetFrozen(isFrozen);
}

// Every frame

void PlayerView::OnUpdate() {
  const PlayerState* state = Model->CurrentStateToView();
  if (state == nullptr) return;
  if (!Model->CannotAct()) Turn(*state);
  Move(*state);
  _minimapIcon->Transform().SetPosition(Place().Position());
  _figure->Run(_isMoving ? _speed : 0);
  _figure->PauseWhileInvisible();
  PlayerViewSounds->Update(_shots);
  ShowWeaponEffect();
  for (const BaseWeapon* weapon : std::exchange(_shots, {})) ShowShot(*weapon);
  PlaceEffects();
  FollowMovement(*state);
}

// Called in every frame, as the player may change the weapon or be immobilized while shooting.
void PlayerView::ShowWeaponEffect() {
  const BaseWeapon* weapon = Model->CurrentWeapon();
  const bool isShooting = weapon != nullptr && weapon->Ammo > 0 && _aim->IsUsed() && !Model->CannotAct();
  const std::string name = isShooting ? std::string(weapon->WeaponDef().ShootingEffectName) : "";
  if (std::exchange(_weaponEffectName, name) == name) return;
  if (WeaponEffect != nullptr) {
    WeaponShootEffect& last = *WeaponEffect;
    WeaponEffect = nullptr;
    last.DelayedDestroy();
  }
  if (!name.empty()) WeaponEffect = &WeaponShootEffect::Create(name, *Model);
}

void PlayerView::PlaceEffects() {
  if (WeaponEffect != nullptr) {
    const Vector2 aim = _aim->RayDirection();
    WeaponEffect->GunEffectDirection(aim);
    WeaponEffect->SetDirectedPosition(Place().FlatPosition(), aim);
  }
  if (BaitEffect != nullptr) {
    const auto [place, angle] = _figure->Head();
    const float side = Painting->Owner().Transform().LocalScale->x;
    BaitEffect->Place().LocalPosition = Vector2{side * place.x, place.y + 0.5f};  // above the head
    BaitEffect->Place().LocalAngles = {0, 0, side * angle};
  }
}

// The figure faces its target, at least until its shot or blow is over, or its way. If that is almost
// straight up or down, it keeps its side.
void PlayerView::Turn(const PlayerState& state) {
  _aim->Update(!_shots.empty(), Time().Delta);
  const Vector2 way = Model->PlayerMoveDirection;
  Vector2 ahead = way == Vector2::Zero ? state.Direction() : way;
  if (_aim->IsActive() || _figure->Shown().IsBusy(2)) {
    ahead = AimDirection();
    _figure->AimAt(ahead, way);
  } else {
    _figure->Face(way);
  }
  const float side = ahead.Normalized().x;
  if (Mathf::Abs(side) > 0.2f) Painting->Owner().Transform().LocalScale = {side > 0 ? 1.0f : -1.0f, 1, 1};
}

void PlayerView::Move(const PlayerState& state) {
  if (_ownMovement) return _ownMovement->Update();
  _movement->Update(*Model, state.Position, state.Velocity);
}

// The running animation and the footsteps follow the movement that is seen on the screen.
void PlayerView::FollowMovement(const PlayerState& state) {
  constexpr float Slide = 0.3f;   // a slower player stands, and their position is only being corrected
  constexpr float Crawl = 0.05f;  // but those who walk on along an obstacle can be nearly as slow as this
  const float speed = state.Velocity->Magnitude();
  if (!Mathf::Approximately(speed, 0)) _speed = speed;
  const Vector2 place = Place().FlatPosition();
  const Vector2 way = place - std::exchange(_lastPlace, place);
  const Vector2 wanted = _ownMovement ? _ownMovement->Wanted() : state.Velocity();
  const bool walksOn = _isMoving && wanted != Vector2::Zero;
  _isMoving = way.Magnitude() > (walksOn ? Crawl : Slide) * Time().Delta;
  Model->PlayerMoveDirection = wanted;
}

// Changes to the first weapon when the current one is empty. This is done in OnLateUpdate, when all other
// views have seen the empty weapon. Other players decide for themselves: they may have found ammunition.
void PlayerView::OnLateUpdate() {
  if (Model->CurrentStateToView() == nullptr || !_figure->IsVisible()) return;
  const BaseWeapon* weapon = Model->CurrentWeapon();
  if (weapon == nullptr || (IsCurrent() && weapon->IsEmpty())) Model->Profile->Input->CurrentWeapon = 0;
}

void PlayerView::Draw(IDebugDrawer& drawer) {
  if (Model == nullptr || Model->CurrentStateToView() == nullptr) return;
  const Vector2 place = Model->CurrentStateToView()->Position;
  const Vector2 direction = Model->CurrentStateToView()->Direction;
  DrawCircle(drawer, Color::Cyan, place, 0.1f);
  const BaseWeapon* weapon = Model->CurrentWeapon();
  if (weapon == nullptr) return;
  for (const float side : {-0.5f, 0.0f, 0.5f}) {
    const Vector2 end = Vector2Extention::Rotate(direction, side * weapon->ShootScatter());
    DrawLine(drawer, Color::Yellow, place, place + end * weapon->ShootDistance());
  }
}

}  // namespace kelpo
