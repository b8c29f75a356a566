#pragma once

#include <optional>

#include "presentation/PlayerFigure.h"
#include "presentation/StandIns.h"
#include "presentation/View.h"

namespace kelpo {

// A player as the others see him: he comes, walks, aims, shoots, is hit and falls.
class PlayerView final : public View<StandInPlayer> {
 public:
  Property<Timer*> DisableTimer{this, "DisableTimer"};  // while he falls
  Property<Timer*> AppearTimer{this, "AppearTimer"};    // from his return until he is shown
  Property<bool> IsEnabled{this, "IsEnabled"};
  Service<IAssetSource> Assets{this, "Assets"};

 private:
  Child<SkeletonAnimation> Front{this, "Front"};
  Child<SkeletonAnimation> Back{this, "Back"};

  void OnStart() override;
  void Rules(ListenerContext& context) override;
  void OnUpdate() override;

  void ShowLife(bool isDead);
  void Enable(bool hasWaited);
  void Vanish(bool hasFallen);
  void ShowShot(bool isPredicted);
  void ShowWeapon(const std::string& weapon) { _figure->SetWeapon(weapon); }
  void ShowHit() { _figure->PlayOnce(1, "damage"); }

  std::optional<PlayerFigure> _figure;
  bool _wasShown = false;
};

}  // namespace kelpo
