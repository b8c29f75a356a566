#include "presentation/effects/ParticlesEffectView.h"

#include <algorithm>
#include <cctype>

#include "engine/picture/ParticleSystem.h"
#include "engine/stage/ObjectTemplate.h"

namespace kelpo {

void ParticlesEffectView::OnStart() {
  std::string name = "fxs_prefabs_battle_" + EffectName;
  std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
  _effect = &Asset<ObjectTemplate>(name)->Clone(Object());
}

void ParticlesEffectView::Rules(ListenerContext& context) {
  const ViewRules rules(*this, context);
  rules(1, [](const Actor& it) { return it.IsDead(); }).Do([this](bool isDead) {
    if (isDead) DelayedDestroy();
  });
  rules(2, [](const ParticlesEffectView& it) {
    return it.DestroyTimer->IsFinished();
  }).Do([this](bool isDue) {
    if (isDue) DestroySelf();
  });
}

void ParticlesEffectView::DelayedDestroy() {
  if (FadeOut <= TimeSpan::zero()) return DestroySelf();
  if (DestroyTimer->IsStarted) return;
  for (auto* particles : _effect->AllBelow<ParticleSystem>()) particles->Stop();
  DestroyTimer->Start(FadeOut);
}

}  // namespace kelpo
