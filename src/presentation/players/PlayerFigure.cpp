#include "presentation/players/PlayerFigure.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

#include "definitions/BackPackDef.h"
#include "definitions/BaseDataFacade.h"
#include "definitions/PlayerDef.h"
#include "engine/skeleton/SkeletonRenderer.h"
#include "engine/stage/SceneObject.h"
#include "entities/MList.h"
#include "match/players/Player.h"
#include "match/players/PlayerState.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"

namespace kelpo {
namespace {

using enum PlayerSkeletonSlot;

const PlayerDef& Common() { return *BaseDataFacade::Instance().PlayerDef; }

}  // namespace

PlayerFigure::PlayerFigure(Figure& front, Figure& back, const Player& player)
    : _front(front), _back(back), _player(player) {}

bool PlayerFigure::IsVisible() const {
  return std::ranges::any_of(std::array{&_front, &_back}, [](const Figure* side) {
    return side->Owner().GetOrAdd<SkeletonRenderer>().IsVisible();
  });
}

std::pair<Vector2, float> PlayerFigure::Head() const {
  if (!Shown().IsDressed()) return {};
  const Affine head = Shown().Body().Bone("head");
  return {head.Origin, Mathf::Atan2(-head.Y.x, head.Y.y) * Mathf::Rad2Deg};
}

const WeaponDef* PlayerFigure::Weapon() const {
  const BaseWeapon* weapon = _player.CurrentWeapon();
  return weapon != nullptr ? &weapon->WeaponDef() : nullptr;
}

void PlayerFigure::Reset() {
  for (Figure* side : {&_front, &_back}) side->Reset();
  if (const BackPackDef* backpack = _player.Profile->BackPackDef) {
    ShowAttachment(_front, backpack->SkeletonDescription->FrontAttachment);
    ShowAttachment(_back, backpack->SkeletonDescription->BackAttachment);
  }
  if (_back.IsDressed()) _back.Body().Scale = {-1, 1};  // backs are drawn mirrored
  SetFrozen(_isFrozen);
  SetInked(_isInked);
  ShowWeapons();
  ShowRun();
}

// Direction

void PlayerFigure::Face(Vector2 way) {
  constexpr float Steep = 46;  // two keys make 45 degrees, which may be rounded
  _runsForwards = true;
  if (Weapon() == nullptr) return;
  const float angle = Mathf::Atan2(way.y, Mathf::Abs(way.x)) * Mathf::Rad2Deg;
  TurnTo(angle > Steep ? Aim::Up : Aim::Side);
}

void PlayerFigure::AimAt(Vector2 direction, Vector2 way) {
  const float along = Vector2::Dot(direction.Normalized(), way.Normalized());
  if (Mathf::Abs(along) > 0.1f) _runsForwards = along > 0;
  const WeaponDef* weapon = Weapon();
  if (weapon != nullptr && !weapon->SkeletonDescription->IsMelee) Turn(direction);
}

void PlayerFigure::Run(float speed) {
  _speed = speed;
  ShowRun();
}

// Shots, blows and the like are finished first, or they would be seen when the player comes into sight.
void PlayerFigure::PauseWhileInvisible() {
  const bool isVisible = IsVisible();
  for (Figure* side : {&_front, &_back})
    side->Animation().SetEnabled(isVisible || side->IsBusy(1) || side->IsBusy(2));
}

// The figure keeps its direction until the aim is clearly in another sector. On the border of two, it would
// flicker, as hands never keep still.
void PlayerFigure::Turn(Vector2 direction) {
  constexpr float Clearly = 4;  // degrees
  static constexpr struct {
    float From, To;
    Aim Way;
  } Sectors[] = {{-91, -70, Aim::Down},
                 {-70, -20, Aim::SideDown},
                 {-20, 20, Aim::Side},
                 {20, 45, Aim::SideUp},
                 {45, 91, Aim::Up}};
  const float angle = Mathf::Atan2(direction.y, Mathf::Abs(direction.x)) * Mathf::Rad2Deg;
  Aim aim = _aim;
  for (const auto& [from, to, way] : Sectors) {
    if (from < angle && angle < to) aim = way;
    if (way == _aim && from - Clearly < angle && angle < to + Clearly) return;
  }
  TurnTo(aim);
}

// Inked players can only be seen from the side.
void PlayerFigure::TurnTo(Aim wanted) {
  const Aim aim = _isInked ? Aim::Side : wanted;
  if (_isFrozen || aim == _aim) return;
  const Figure& before = Shown();
  _aim = aim;
  if (&Shown() != &before) {
    _front.Owner().SetActive(aim != Aim::Up);
    _back.Owner().SetActive(aim == Aim::Up);
    for (const int track : {1, 2}) Shown().Stop(track, 0);
    ShowRun();
  }
  HoldWeapon();
}

// Actions

void PlayerFigure::ShowRun() {
  if (Weapon() == nullptr) return;
  const bool isDown = _aim == Aim::Down;
  if (_speed <= 0.01f) return Shown().SwitchTo(isDown ? "idle_down" : "idle", 0);
  const char* animation = isDown ? "run_down" : _aim == Aim::SideDown ? "run_front" : "run";
  if (!_runsForwards) animation = isDown ? "run_back_down" : "run_back";
  Shown().SwitchTo(animation, 0, _speed / Common().WalkReferenceSpeed);
}

void PlayerFigure::Shoot(Vector2 direction) {
  const WeaponDef* weapon = Weapon();
  if (weapon == nullptr || !weapon->Animations) return;
  if (weapon->SkeletonDescription->IsMelee) {
    Turn(direction);
    PointBlow(direction);
  }
  const auto& animations = *weapon->Animations;
  const String& animation = _aim == Aim::Down       ? animations.ShootBottom
                            : _aim == Aim::SideDown ? animations.ShootSideBottom
                            : _aim == Aim::SideUp   ? animations.ShootSideTop
                                                    : animations.Shoot;
  const int delay = _player.CurrentWeapon()->ShootDelay();
  const Figure::Entry entry = Shown().PlayOnce(animation, 2, static_cast<float>(delay) / 1000);
  if (entry != nullptr) entry->MixDuration = 0;  // otherwise the muzzle flash would be in the wrong place
}

// The figure strikes in few directions, but the dust that the hammer raises must show exactly where it hits.
void PlayerFigure::PointBlow(Vector2 direction) {
  const float angle = Mathf::Atan2(direction.y, Mathf::Abs(direction.x)) * Mathf::Rad2Deg;
  const Figure::Entry entry = Shown().PlayOnce(angle > 0 ? "blow_up" : "blow_down", 3, 0, false);
  if (entry == nullptr) return;
  entry->Alpha = Mathf::Abs(angle) / 90;
  entry->MixDuration = 0;
}

void PlayerFigure::ShowDamage() {
  if (Shown().Plays("damage", 1)) return;
  const Figure::Entry entry = Shown().PlayOnce("damage", 1);
  if (entry != nullptr && Shown().IsBusy(2)) entry->Alpha = 0.3f;  // the animation is weaker during a shot
}

TimeSpan PlayerFigure::Die() {
  if (!_front.IsDressed() || !IsVisible()) return {};
  SetFrozen(false);
  TurnTo(Aim::Side);
  return DurationOf(_front.PlayOnce("die", 2, 0, false));
}

void PlayerFigure::SetFrozen(bool isFrozen) {
  _isFrozen = isFrozen;
  for (Figure* side : {&_front, &_back}) side->Pause(isFrozen);
}

void PlayerFigure::SetInked(bool isInked) {
  if (isInked) TurnTo(Aim::Side);
  _isInked = isInked;
  if (!_front.IsDressed()) return;
  for (const PlayerSkeletonSlot slot : {Spare1, Spare2, Spare3}) {
    const std::string blot = fmt::format("ink_{}", static_cast<int>(slot) - static_cast<int>(Spare1) + 1);
    _front.Body().SetAttachment(Common().SlotNames.At(slot), isInked ? blot : "");
  }
}

// Weapons

void PlayerFigure::ShowWeapons() {
  const WeaponDef* current = Weapon();
  if (current == nullptr) return;
  if (current->SkeletonDescription->IsMelee) TurnTo(Aim::Side);
  HoldWeapon();
  for (const BaseWeapon* weapon : *_player.Profile->Weapons) {
    if (&weapon->WeaponDef() != current) return ShowOnBack(*weapon->WeaponDef().SkeletonDescription);
  }
}

void PlayerFigure::ShowWeapons(bool standard, bool ultimate) {
  if (standard || ultimate) HoldWeapon();
  if (!standard) Clear(_front, {FrontRange}), Clear(_back, {BackRange});
  if (!ultimate) Clear(_front, {RangeOnBack}), Clear(_back, {RangeOnBack});
}

void PlayerFigure::HoldWeapon() {
  const WeaponDef* weapon = Weapon();
  if (weapon == nullptr) return;
  const WeaponSkeletonDescription& looks = *weapon->SkeletonDescription;
  looks.IsMelee ? HoldMelee(looks) : HoldRanged(looks);
}

void PlayerFigure::HoldRanged(const WeaponSkeletonDescription& weapon) {
  if (_aim == Aim::Up) {
    Clear(_back, {BackMeleeUp, BackMeleeUpDropped});
    return ShowAttachment(_back, weapon.BackRangeUp);
  }
  Clear(_front, {FrontMeleeSide, FrontMeleeDown, FrontMeleeDownDropped});
  ShowAttachment(_front, _aim == Aim::Down       ? weapon.FrontRangeDown
                         : _aim == Aim::SideDown ? weapon.FrontRangeDiagonal
                                                 : weapon.FrontRangeSide);
}

void PlayerFigure::HoldMelee(const WeaponSkeletonDescription& weapon) {
  Clear(_front, {FrontRange});
  Clear(_back, {BackRange});
  if (_aim == Aim::Up) {
    Clear(_back, {BackMeleeUp});
    ShowAttachment(_back, weapon.BackMeleeUpDropped);
  } else if (_aim == Aim::Side || _aim == Aim::SideUp) {
    Clear(_front, {FrontMeleeDown, FrontMeleeDownDropped});
    ShowAttachment(_front, weapon.FrontMeleeSide);
  } else {
    Clear(_front, {FrontMeleeSide, FrontMeleeDown, FrontMeleeDownDropped});
    ShowAttachment(_front, weapon.FrontMeleeDown ? weapon.FrontMeleeDown : weapon.FrontMeleeDownDropped);
  }
}

void PlayerFigure::ShowOnBack(const WeaponSkeletonDescription& weapon) {
  for (Figure* side : {&_front, &_back}) Clear(*side, {weapon.IsMelee ? RangeOnBack : MeleeOnBack});
  ShowAttachment(_front, weapon.FrontSecondaryAttachment());
  ShowAttachment(_back, weapon.BackSecondaryAttachment());
}

void PlayerFigure::ShowAttachment(Figure& side, const Optional<PlayerSkeletonAttachment>& attachment) {
  if (!attachment || !side.IsDressed()) return;
  const auto [slot, name] = attachment->ToSkeletonAttachment(Common().SlotNames);
  side.Body().SetAttachment(slot, name);
}

void PlayerFigure::Clear(Figure& side, std::initializer_list<PlayerSkeletonSlot> slots) {
  if (!side.IsDressed()) return;
  for (const PlayerSkeletonSlot slot : slots) side.Body().SetAttachment(Common().SlotNames.At(slot), "");
}

}  // namespace kelpo
