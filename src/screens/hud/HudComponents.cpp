#include "screens/hud/HudComponents.h"

#include <algorithm>

#include "definitions/BaseDataFacade.h"
#include "definitions/LevelDef.h"
#include "engine/picture/Camera.h"
#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"
#include "engine/widgets/Picture.h"
#include "screens/hud/MatchHud.h"

namespace kelpo {

void MainHudVisibilityPartsController::Show() {
  for (const Enumerator& part : EnumeratorsIn(TextOfEnumeration(MainHudPartsEnum()))) {
    SceneObject* shown = Owner().FindBelow(std::string(part.name));
    if (shown != nullptr) shown->SetActive((FullVisibilityValue & part.number) == part.number);
  }
}

// The icons' picture is a square as wide as the one of the ground, in which the whole level is seen.
void MainHUDMiniMapController::StartCapturing() {
  constexpr float GroundShape = 1.75f;  // width / height
  StopCapturing();
  const LevelDef* level = BaseDataFacade::Instance().LevelDefs.Find(LocationId);
  if (level == nullptr || !IsEnabled()) return;
  SceneObject& object = Owner().Stage().ActiveScene().Add("MiniMapCamera");
  object.Transform().SetPosition(level->Rect.Center());
  auto& camera = object.Add<Camera>();
  camera.Size = std::max(level->Rect.width, GroundShape * level->Rect.height) / 2;
  camera.Mask = 1 << IconsLayer;
  camera.Background = Color(0, 0, 0, 0);
  camera.Target = std::make_shared<Texture>(256, 256);
  _camera = &object;
  Owner().GetOrAdd<Picture>().Sprite = Sprite::Whole(camera.Target);
}

void MainHUDMiniMapController::StopCapturing() {
  if (_camera) _camera->DestroyNow();
}

}  // namespace kelpo
