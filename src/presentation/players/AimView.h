#pragma once

#include "engine/picture/MeshRenderer.h"
#include "match/players/Player.h"
#include "presentation/View.h"
#include "presentation/shapes/Interpolators.h"

namespace kelpo {

class BaseWeapon;

// Shows where the local player aims, with the range and the scatter of the weapon. It fills up while the
// weapon gets ready for the next shot.
class AimView final : public View<Player> {
 public:
  Property<class PlayerView*> PlayerView{this, "PlayerView"};

 private:
  Child<SceneObject> Cone{this, "Cone"};
  Child<MeshRenderer> Fill{this, "Cone/Fill"};
  Child<MeshRenderer> Cover{this, "Cone/Cover"};

  void OnStart() override { Cone->SetActive(false); }
  void Rules(ListenerContext& context) override;
  void OnLateUpdate() override;

  void SetUpCone();
  void Fade(bool isIn);
  void GrowFill(const BaseWeapon& weapon);

  SmoothDampInterpolator _angle{0.03f};
  SmoothLinearInterpolator _filling;
  bool _lastRetrigger = false;
};

}  // namespace kelpo
