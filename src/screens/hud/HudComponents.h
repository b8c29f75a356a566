#pragma once

#include "engine/stage/Component.h"

namespace kelpo {

// Shows those parts of the display that are in the mask: the objects below it that are called like them.
class MainHudVisibilityPartsController final : public Component {
 public:
  Field<int> FullVisibilityValue{this, "FullVisibilityValue", -1, &MainHudVisibilityPartsController::Show};

 private:
  void Show();
};

// Fills the picture on its object with what the match puts on the map: the icons of those who are in the
// arena.
class MainHUDMiniMapController final : public Component {
 public:
  static constexpr int IconsLayer = 8;  // only this map shows it

  Field<int> LocationId{this, "LocationId", 0, &MainHUDMiniMapController::StartCapturing};

 private:
  void OnEnable() override { StartCapturing(); }
  void OnDisable() override { StopCapturing(); }
  void StartCapturing();
  void StopCapturing();

  Handle<SceneObject> _camera;
};

}  // namespace kelpo
