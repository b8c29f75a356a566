#pragma once

#include "engine/stage/Component.h"

namespace kelpo {

// Shows the parts of the HUD whose bits (MainHudPartsEnum) are set in FullVisibilityValue, and hides the
// others. A part is the object below this one that has the name of the bit.
class MainHudVisibilityPartsController final : public Component {
 public:
  Field<int> FullVisibilityValue{this, "FullVisibilityValue", -1, &MainHudVisibilityPartsController::Show};

 private:
  void Show();
};

// Shows the icons of the minimap in the picture on its object, with a camera above the arena.
class MainHUDMiniMapController final : public Component {
 public:
  static constexpr int IconsLayer = 8;  // only the minimap's camera shows this layer

  Field<int> LocationId{this, "LocationId", 0, &MainHUDMiniMapController::StartCapturing};

 private:
  void OnEnable() override { StartCapturing(); }
  void OnDisable() override { StopCapturing(); }
  void StartCapturing();
  void StopCapturing();

  Handle<SceneObject> _camera;
};

}  // namespace kelpo
