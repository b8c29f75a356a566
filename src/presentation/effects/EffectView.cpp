#include "presentation/effects/EffectView.h"

#include <fmt/format.h>

#include "definitions/BaseDataFacade.h"
#include "definitions/PlayerDef.h"
#include "engine/skeleton/SkeletonRenderer.h"
#include "entities/Container.h"

namespace kelpo {

void EffectView::OnStart() {
  Dress(*Body, "rigs_effects_" + EffectName);
  Object().SetActive(false);  // until it appears
}

void EffectView::Appear() {
  Object().SetActive(true);
  Play("appear", &EffectView::OnAppearComplete);
}

void EffectView::Disappear() { Play("disappear", &EffectView::OnDisappearComplete); }

void EffectView::Play(const char* animation, void (EffectView::*completed)()) {
  const Figure::Entry entry = Body->PlayOnce(animation, 0, 0, false);
  if (entry == nullptr) return (this->*completed)();
  entry->Completed = [this, completed] { Try(*this, [&] { (this->*completed)(); }); };
  Body->Animation().Advance(0);
}

void EffectView::PutOnObject(const SceneObject& other) {
  constexpr float Margin = 1.3f, Drop = 0.15f;
  const Rect covered = other.AllBelow<Renderer>(true).at(0)->Bounds();
  const Vector2 own = Body->Owner().GetOrAdd<SkeletonRenderer>().Bounds().Size();
  const float growth = Margin * Mathf::Max(covered.Size().x / own.x, covered.Size().y / own.y);
  Place().LocalScale = Place().LocalScale * growth;
  Place().SetPosition(other.Transform().Position() - Vector3{0, Drop * covered.Size().x});
  Body->Owner().Transform().SetPosition(covered.Center());
}

// Shields

void PlayerShieldEffectView::Rules(ListenerContext& context) {
  const ViewRules rules(*this, context);
  rules(1, [](const PlayerShieldEffectView& it) {
    return it.DisappearTimer->IsFinished();
  }).Do([this](bool isDue) {
    if (isDue) Disappear();
  });
}

void PlayerShieldEffectView::Appear() {
  constexpr int DisappearDurationMs = 1800;
  if (ShieldEffectDuration < DisappearDurationMs) {
    throw std::invalid_argument(
        fmt::format("Duration of effect {} can't be lesser than disappear duration {}", ShieldEffectDuration,
                    DisappearDurationMs));
  }
  DisappearTimer->Start(std::chrono::milliseconds(ShieldEffectDuration - DisappearDurationMs));
  EffectView::Appear();
}

void PlayerShieldEffectView::OnAppearComplete() {
  if (DisappearTimer->IsInProgress()) EffectView::OnAppearComplete();
}

void PlayerShieldEffectView::Disappear() {
  DisappearTimer->Stop();
  EffectView::Disappear();
}

void PlayerShieldEffectView::ForceDisable() {
  DisappearTimer->Stop();
  EffectView::ForceDisable();
}

// Deaths

void PlayerDeathEffectView::OnAppearComplete() {
  auto& grave = Create<GraveEffectView>();
  grave.Place().SetPosition(Place().Position());
  grave.Appear();
  DestroySelf();
}

void GraveEffectView::Rules(ListenerContext& context) {
  const ViewRules rules(*this, context);
  rules(1, [](const GraveEffectView& it) { return it.DestroyTimer->IsFinished(); }).Do([this](bool isDue) {
    if (isDue) Disappear();
  });
}

void GraveEffectView::OnAppearComplete() {
  EffectView::OnAppearComplete();
  const int delay = BaseDataFacade::Instance().PlayerDef->PlayerSpawnDelayMs;
  DestroyTimer->Start(std::chrono::milliseconds(delay - 1000));
}

}  // namespace kelpo
