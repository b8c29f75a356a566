#include "presentation/PlayerView.h"

#include <cmath>

namespace kelpo {

void PlayerView::OnStart() {
  _figure.emplace(*Front, *Back);
  _figure->Dress(*Assets->Find<HeroModel>("hero"), Model->SkinName);
  Object().SetActive(false);
}

void PlayerView::Rules(ListenerContext& context) {
  const ViewRules rules(*this, context);
  rules(3, [](const StandInPlayer& it) { return it.WeaponUsed; }).Do(&PlayerView::ShowShot);
  rules(4, [](const StandInPlayer& it) { return it.CurrentWeapon; }).Do(&PlayerView::ShowWeapon);
  rules(7, [](const StandInPlayer& it) { return it.DamageReceived; }).Do(&PlayerView::ShowHit);
  rules(8, [](const StandInPlayer& it) { return it.IsDead; }).Do(&PlayerView::ShowLife);
  rules(9, [](const PlayerView& it) { return it.DisableTimer->IsFinished(); }).Do(&PlayerView::Vanish);
  rules(10, [](const PlayerView& it) { return it.AppearTimer->IsFinished(); }).Do(&PlayerView::Enable);
}

void PlayerView::ShowLife(bool isDead) {
  if (!isDead) return AppearTimer->Start(200ms);
  if (!_wasShown) return;
  IsEnabled = false;
  _figure->PlayOnce(2, "damage");
  DisableTimer->Start(500ms);
}

void PlayerView::Enable(bool hasWaited) {
  if (!hasWaited) return;
  Place().SetPosition(Model->Position());
  Object().SetActive(true);
  _figure->Reset();
  IsEnabled = _wasShown = true;
}

void PlayerView::Vanish(bool hasFallen) {
  if (hasFallen) Object().SetActive(false);
}

void PlayerView::ShowShot(bool isPredicted) {
  if (isPredicted) _figure->PlayOnce(2, "range_shoot", 0.3f);
}

void PlayerView::OnUpdate() {
  const float seconds = Time().Delta;
  const Vector2 at = Place().FlatPosition();
  const Vector2 next = Vector2::Lerp(at, Model->Position(), 1 - std::exp(-15 * seconds));
  Place().SetPosition(next);

  const Vector2 aim = Model->AimDirection;
  if (aim.x != 0) Place().LocalScale = {aim.x < 0 ? -1.0f : 1.0f, 1, 1};
  _figure->SetAim(aim);
  _figure->Run(Model->Velocity->Magnitude());
}

}  // namespace kelpo
