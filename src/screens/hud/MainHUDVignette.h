#pragma once

#include <map>
#include <memory>

#include "screens/ScreenViewModel.h"
#include "screens/hud/MainHUD.h"

namespace kelpo {

// The edges of the picture turn red when the player is hit, nearly dead, or dead. It stays when he dies.
class MainHUDVignetteModel final : public ModelBase {
 public:
  explicit MainHUDVignetteModel(const ScreenServices&) {}

  // From whoever opens it.
  Reactive<std::shared_ptr<MatchHud>> Hud{this, "Hud", std::make_shared<MatchHud>(RoomIdentity())};
  Reactive<std::shared_ptr<MainHUDModel>> Display{this, "Display"};  // what it lies over
};

class MainHUDVignetteViewModel final : public ScreenViewModel<MainHUDVignetteModel> {
 public:
  static constexpr float CriticalHealthAmount = 0.25f;  // of all he can have

  using ScreenViewModel::ScreenViewModel;

  Reactive<Color> VignetteColor{this, "VignetteColor", Color(1, 0, 0, 0.4f)};
  Reactive<float> VignetteAlpha{this, "VignetteAlpha"};

  // Whoever has died sees no display, and wants to know by whom.
  Flag IsDisplayHidden{this, "IsDisplayHidden", [this] { return !Model->Hud->IsVisible; }};
  ViewModelCollection<MainHUDDeathReasonViewModel> DeathReasons{this, "DeathReasons"};

 private:
  // The first of those that go on is seen. Each fades from its alpha to nothing.
  enum class MainHUDVignetteEffectType { Death, TakeHit, CriticalHealth };
  struct MainHUDVignetteEffect {
    float Alpha;
    float CurrentDuration;                // seconds
    float CurrentTime = CurrentDuration;  // that are left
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
