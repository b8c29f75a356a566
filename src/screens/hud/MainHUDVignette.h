#pragma once

#include <map>
#include <memory>

#include "screens/ScreenViewModel.h"
#include "screens/hud/MainHUD.h"

namespace kelpo {

// Turns the edges of the screen red when the player is hit, nearly dead, or dead. Unlike the HUD, it stays
// visible when the player is dead.
class MainHUDVignetteModel final : public ModelBase {
 public:
  explicit MainHUDVignetteModel(const ScreenServices&) {}

  // Set by the caller that opens it.
  Reactive<std::shared_ptr<MatchHud>> Hud{this, "Hud", std::make_shared<MatchHud>(RoomIdentity())};
  Reactive<std::shared_ptr<MainHUDModel>> Display{this, "Display"};  // the HUD below it
};

class MainHUDVignetteViewModel final : public ScreenViewModel<MainHUDVignetteModel> {
 public:
  static constexpr float CriticalHealthAmount = 0.25f;  // of the maximum

  using ScreenViewModel::ScreenViewModel;

  Reactive<Color> VignetteColor{this, "VignetteColor", Color(1, 0, 0, 0.4f)};
  Reactive<float> VignetteAlpha{this, "VignetteAlpha"};

  // A dead player doesn't see the HUD, so the kill feed is shown here: they want to know who killed them.
  Flag IsDisplayHidden{this, "IsDisplayHidden", [this] { return !Model->Hud->IsVisible; }};
  ViewModelCollection<MainHUDDeathReasonViewModel> DeathReasons{this, "DeathReasons"};

 private:
  // In the order of their priority: only the first active effect is shown. Each fades from its alpha to 0.
  enum class MainHUDVignetteEffectType { Death, TakeHit, CriticalHealth };
  struct MainHUDVignetteEffect {
    float Alpha;
    float CurrentDuration;                // seconds
    float CurrentTime = CurrentDuration;  // seconds left
  };

  void OnInitialize() override;
  void OnDispose() override {
    _effects.clear();
    VignetteAlpha = 0;
  }
  void Watch(const MatchHud& hud);
  void UpdatePlayerHealthAmount(float amount);
  void Begin(MainHUDVignetteEffectType type, float alpha, float duration);
  Coroutine Process();

  std::map<MainHUDVignetteEffectType, MainHUDVignetteEffect> _effects;
  bool _isProcessing = false;
};

}  // namespace kelpo
