#include "presentation/players/PerkFlyingVisualization.h"

#include "engine/picture/ParticleSystem.h"
#include "engine/picture/SortingGroup.h"
#include "engine/stage/ObjectTemplate.h"
#include "entities/MList.h"
#include "foundation/LogManager.h"
#include "foundation/ParseColor.h"
#include "match/Timer.h"
#include "match/perks/PerkBase.h"
#include "match/players/Profile.h"
#include "presentation/players/PlayerView.h"
#include "presentation/shapes/Bezier2.h"

namespace kelpo {

void PerkFlyingVisualization::OnStart() {
  const auto add = [this](const char* effect, float scale) {
    SceneObject& object = Asset<ObjectTemplate>(effect)->Clone(Object());
    object.Transform().LocalScale = {scale, scale, 1};
    object.SetActive(false);
    return &object;
  };
  _flying = add("fxs_prefabs_battle_perk", 0.4f);
  _landing = add("fxs_prefabs_battle_perk_fin", 0.3f);
  _landing->Add<SortingGroup>().SortingOrder = -2;
}

void PerkFlyingVisualization::Rules(ListenerContext& context) {
  const ViewRules rules(*this, context);
  rules(1, [](const Player& it) {
    return it.CurrentPerkAnimationTimer->IsStarted();
  }).Do([this](bool isCast) {
    if (!isCast) Land();
  });
  rules(2, [](const Player& it) {
    return it.CurrentPerkAnimationTimer->StartRetrigger();
  }).Do(&PerkFlyingVisualization::TakeOff);
}

void PerkFlyingVisualization::TakeOff() {
  const Timer& cast = *Model->CurrentPerkAnimationTimer;
  if (!cast.IsStarted) return;
  constexpr float BezierSpacing = 0.06f;
  _way = PerkCurve(PlayerView->Place().FlatPosition(), Model->CurrentPerkTarget).Points(BezierSpacing);
  _progress.Start(Time().UnscaledTime, std::chrono::duration<float>(cast.Duration()).count());
  _isPerkFlying = true;
  SetTargetColors();
  _flying->SetActive(false);
  _flying->Transform().SetPosition(_way.front());
  _flying->SetActive(true);
}

void PerkFlyingVisualization::OnUpdate() {
  if (!_isPerkFlying) return;
  const float at = _progress.At(Time().UnscaledTime) * static_cast<float>(_way.size() - 1);
  const std::size_t next = std::min(static_cast<std::size_t>(at) + 1, _way.size() - 1);
  const Vector2 step = _way[next] - _way[next - 1];
  _flying->Transform().SetPosition(_way[next - 1] + step * (at - static_cast<float>(next - 1)));
  _flying->Transform().LocalAngles = {0, 0, Mathf::Atan2(step.y, step.x) * Mathf::Rad2Deg};
  _isPerkFlying = at < static_cast<float>(_way.size() - 1);
  if (_isPerkFlying) return;
  for (auto* particles : _flying->AllBelow<ParticleSystem>()) particles->Stop();
}

void PerkFlyingVisualization::Land() {
  if (_way.empty()) return;  // the player hasn't cast anything yet
  _landing->SetActive(false);
  _landing->Transform().SetPosition(Model->CurrentPerkTarget());
  _landing->SetActive(true);
}

// Its colour tells everybody which perk it is.
void PerkFlyingVisualization::SetTargetColors() {
  const PerkBase& perk = *(*Model->Profile->Perks)[Model->CurrentPerkId];
  const std::optional<Color> color = ParseColor(perk.PerkDef().FlyingEffectColor);
  if (!color) return;
  const auto paint = [&](SceneObject* object, const std::string& name) {
    auto* particles = object != nullptr ? object->Get<ParticleSystem>() : nullptr;
    if (particles == nullptr)
      return Warn(LogOf<PerkFlyingVisualization>(), "ParticleEffect with name: " + name + " not found");
    particles->StartColor = Color(color->r, color->g, color->b, particles->StartColor->a);
  };
  for (const char* name : {"Particle System", "Particle System/SubEmitter0", "Particle System (1)"})
    paint(_flying->Find(name), name);
  paint(&*_landing, _landing->Name());
}

}  // namespace kelpo
