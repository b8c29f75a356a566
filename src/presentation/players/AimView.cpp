#include "presentation/players/AimView.h"

#include "definitions/BaseDataFacade.h"
#include "definitions/PlayerDef.h"
#include "engine/motion/Motions.h"
#include "match/weapons/BaseWeapon.h"
#include "presentation/players/PlayerView.h"
#include "presentation/shapes/Triangulator.h"

namespace kelpo {
namespace {

// Along the x axis: a fan, or a bar for a weapon that shoots straight.
Mesh AimShape(float radius, float angle) {
  constexpr int Segments = 20;
  constexpr float Width = 0.3f;
  if (angle <= 0)
    return FilledPolygon({{radius, -Width / 2}, {radius, Width / 2}, {0, Width / 2}, {0, -Width / 2}});
  std::vector<Vector2> points{{0, 0}};
  for (int i = 0; i <= Segments; ++i) {
    const float at = (angle / Segments * static_cast<float>(i) - angle / 2) * Mathf::Deg2Rad;
    points.push_back(Vector2{Mathf::Cos(at), Mathf::Sin(at)} * radius);
  }
  return FilledPolygon(std::move(points));
}

}  // namespace

void AimView::Rules(ListenerContext& context) {
  const ViewRules rules(*this, context);
  rules(1, [](const Player& it) { return it.CurrentWeapon(); }).Do(&AimView::SetUpCone);
  rules(2, [](const Player& it) { return it.IsUsingWeapon() && !it.CannotAct(); }).Do(&AimView::Fade);
  rules(3, [](const Player& it) { return it.IsDead(); }).Do([this] { Cone->SetActive(false); });
}

void AimView::SetUpCone() {
  Cone->SetActive(false);
  const BaseWeapon* weapon = Model->CurrentWeapon();
  if (weapon == nullptr) return;
  for (MeshRenderer* shape : {&*Fill, &*Cover})
    shape->SetMesh(AimShape(weapon->ShootDistance(), weapon->ShootScatter()));
}

void AimView::Fade(bool isIn) {
  const PlayerDef& common = *BaseDataFacade::Instance().PlayerDef;
  const float alpha = common.ShowConusAlpha;
  const auto set = [fill = Handle(&*Fill), cover = Handle(&*Cover)](float now) {
    fill->Color = cover->Color = Color(1, 1, 1, now);
  };
  set(isIn ? 0 : alpha);
  The<Motions>().Run(*Cone,
                     {MoveNumber(isIn ? 0 : alpha, isIn ? alpha : 0, common.ShowConusTime / 1000, set)});
}

void AimView::OnLateUpdate() {
  Place().SetPosition(PlayerView->Place().Position());
  const BaseWeapon* weapon = Model->CurrentWeapon();
  if (weapon == nullptr || weapon->CooldownDelay == nullptr || Model->CannotAct()) return;
  GrowFill(*weapon);
  const Vector2 aim = Model->InputDirection();  // also while the figure still strikes elsewhere
  const float angle = Mathf::Atan2(aim.y, aim.x) * Mathf::Rad2Deg;
  const bool isShown = Model->IsManualAiming() && !Model->IsAimingOnTap();
  if (isShown && !Cone->IsActive()) _angle.Reset(angle);  // without this, it would turn there
  Cone->SetActive(isShown);
  Cone->Transform().LocalAngles = {0, 0, _angle.Interpolate(angle, true, Time().Delta)};
}

void AimView::GrowFill(const BaseWeapon& weapon) {
  const Timer& pause = *weapon.CooldownDelay;
  const bool isNew = std::exchange(_lastRetrigger, pause.StartRetrigger()) != pause.StartRetrigger();
  const bool isShown = !weapon.WeaponDef().DontShowReloadVisual || weapon.IsAimDelayInProgress;
  if (isNew && isShown)
    _filling.Start(Time().UnscaledTime, std::chrono::duration<float>(pause.Duration()).count());
  const float part = isShown ? _filling.At(Time().UnscaledTime) : 1;
  Fill->Owner().Transform().LocalScale = {part, weapon.ShootScatter() > 0 ? part : 1, 1};
}

}  // namespace kelpo
