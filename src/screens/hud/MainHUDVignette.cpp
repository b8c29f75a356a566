#include "screens/hud/MainHUDVignette.h"

#include <algorithm>

namespace kelpo {

void MainHUDVignetteViewModel::OnInitialize() {
  _isProcessing = false;
  Follow(Model->Hud).Subscribe([this](const auto& hud) { Watch(*hud); }).AddTo(Alive);
  const auto feed = [this](const auto& display) { Show(display->DeathReasons, DeathReasons); };
  When(Model->Display).Subscribe(feed).AddTo(Alive);
}

void MainHUDVignetteViewModel::Watch(const MatchHud& hud) {
  const auto takeHit = [this] { Begin(MainHUDVignetteEffectType::TakeHit, 0.3f, 0.5f); };
  const auto die = [this](bool isDead) {
    _effects.clear();
    if (isDead) Begin(MainHUDVignetteEffectType::Death, 1, 3);
  };
  Follow(hud.CurrentPlayerHealthAmount)
      .Subscribe([this](float amount) { UpdatePlayerHealthAmount(amount); })
      .AddTo(Alive);
  hud.OnCurrentPlayerTakenDamage.Subscribe([takeHit](bool) { takeHit(); }).AddTo(Alive);
  hud.OnCurrentPlayerDie.Subscribe(die).AddTo(Alive);
}

void MainHUDVignetteViewModel::UpdatePlayerHealthAmount(float amount) {
  _effects.erase(MainHUDVignetteEffectType::CriticalHealth);
  if (amount < CriticalHealthAmount) Begin(MainHUDVignetteEffectType::CriticalHealth, 0.3f, 1.5f);
}

void MainHUDVignetteViewModel::Begin(MainHUDVignetteEffectType type, float alpha, float duration) {
  _effects.insert_or_assign(type, MainHUDVignetteEffect{alpha, duration});
  if (!std::exchange(_isProcessing, true)) Run(Services.Routines, Process());
}

Coroutine MainHUDVignetteViewModel::Process() {
  while (!_effects.empty()) {
    const float passed = Services.Routines.LastDeltaTime();
    for (auto& [type, effect] : _effects) effect.CurrentTime -= std::min(passed, effect.CurrentTime);
    const auto shown = _effects.begin();
    auto& [type, effect] = *shown;
    VignetteAlpha = Mathf::SmoothStep(0, effect.Alpha, effect.CurrentTime / effect.CurrentDuration);
    if (effect.CurrentTime <= 0) {
      if (type == MainHUDVignetteEffectType::CriticalHealth) {
        effect.CurrentTime = effect.CurrentDuration;  // it repeats, like a heartbeat
      } else {
        _effects.erase(shown);
      }
    }
    co_yield 0;
  }
  VignetteAlpha = 0;
  _isProcessing = false;
}

}  // namespace kelpo
