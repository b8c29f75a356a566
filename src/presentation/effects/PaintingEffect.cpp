#include "presentation/effects/PaintingEffect.h"

#include "engine/stage/SceneObject.h"

namespace kelpo {

void PaintingEffect::OnWake() {
  for (Renderer* renderer : Owner().AllBelow<Renderer>(true)) _renderers.emplace_back(renderer);
  Apply();
}

void PaintingEffect::TurnOn(const EffectInfo& info) {
  _infos[info.Priority] = info;
  Apply();
}

void PaintingEffect::TurnOff(const EffectInfo& info) {
  _infos.erase(info.Priority);
  Apply();
}

void PaintingEffect::Blink(const EffectInfo& info, float waitSeconds, float blinkSeconds) {
  StopRoutines();
  Run(BlinkOnce(info, waitSeconds, blinkSeconds));
}

Coroutine PaintingEffect::BlinkOnce(EffectInfo info, float waitSeconds, float blinkSeconds) {
  co_yield waitSeconds;
  TurnOn(info);
  co_yield blinkSeconds;
  TurnOff(info);
}

void PaintingEffect::OnDisable() {
  _infos.erase(_infos.lower_bound(0), _infos.end());
  Apply();
}

void PaintingEffect::Apply() {
  const EffectInfo& shown = _infos.rbegin()->second;
  for (const Handle<Renderer>& renderer : _renderers) {
    if (!renderer) continue;
    renderer->Properties.Light = shown.Color;
    renderer->Properties.Dark = shown.Black;
  }
}

}  // namespace kelpo
