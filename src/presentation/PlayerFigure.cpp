#include "presentation/PlayerFigure.h"

#include <algorithm>
#include <cmath>

#include "engine/stage/SceneObject.h"

namespace kelpo {

void PlayerFigure::Dress(const HeroModel& model, const std::string& skin) {
  _front->Data = model.Front;
  _back->Data = model.Back;
  for (SkeletonAnimation* side : {_front.Get(), _back.Get()}) {
    side->Skeleton().SetSkin(skin);
    side->Skeleton().SetUp();
  }
  _front->Skeleton().SetAttachment("backpack", "schoolbag_front");
  _back->Skeleton().SetAttachment("backpack", "schoolbag_back");
  ShowWeapon();
}

void PlayerFigure::SetWeapon(const std::string& weapon) {
  _weapon = weapon;
  ShowWeapon();
}

void PlayerFigure::ShowWeapon() {
  if (_weapon.empty() || !_front->HasData()) return;
  static constexpr const char* Ways[] = {"_down", "_diagonal", "_side", "_side", "_up"};
  const std::string attachment = _weapon + Ways[static_cast<int>(_aim)];
  if (_aim == Aim::Up) {
    _back->Skeleton().SetAttachment("back_range", attachment);
  } else {
    _front->Skeleton().SetAttachment("front_range", attachment);
  }
}

void PlayerFigure::SetAim(Vector2 direction) {
  const float angle = std::atan2(direction.y, std::abs(direction.x)) * Mathf::Rad2Deg;
  const Aim aim = angle > 45    ? Aim::Up
                  : angle > 20  ? Aim::SideUp
                  : angle > -20 ? Aim::Side
                  : angle > -70 ? Aim::SideDown
                                : Aim::Down;
  if (aim == _aim) return;
  _aim = aim;
  _front->Owner().SetActive(aim != Aim::Up);
  _back->Owner().SetActive(aim == Aim::Up);
  ShowWeapon();
}

void PlayerFigure::Run(float speed) {
  constexpr float ReferenceSpeed = 2.4f;
  if (speed <= 0.01f) return Loop(_aim == Aim::Down ? "idle_down" : "idle", 1);
  Loop(_aim == Aim::Down ? "run_down" : _aim == Aim::SideDown ? "run_front" : "run", speed / ReferenceSpeed);
}

void PlayerFigure::Loop(std::string_view animation, float pace) {
  AnimationState& state = Shown().State();
  auto current = state.Current(0);
  if (current == nullptr || !current->Shows(animation)) current = state.Set(0, animation, true);
  current->TimeScale = pace;
}

void PlayerFigure::PlayOnce(int track, std::string_view animation, float atMostSeconds) {
  AnimationState& state = Shown().State();
  const auto entry = state.Set(track, animation, false);
  if (atMostSeconds > 0) entry->TimeScale = std::max(1.0f, entry->Duration() / atMostSeconds);
  state.AddEmpty(track, 0.25f);
}

float PlayerFigure::Duration(std::string_view animation) const {
  const auto clip = _front->Data->FindClip(animation);
  return clip == nullptr ? 0 : clip->Duration;
}

void PlayerFigure::Reset() {
  for (SkeletonAnimation* side : {_front.Get(), _back.Get()}) {
    side->State().ClearAll();
    side->Skeleton().SetUpBones();
  }
}

}  // namespace kelpo
