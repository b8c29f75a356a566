#pragma once

#include "engine/picture/Device.h"
#include "engine/stage/Stage.h"

namespace kelpo {

// Draws one frame of the stage and returns the picture. Without this call, tests draw nothing, which saves
// most of their time.
inline Image LookAt(Stage& stage) {
  Device screen("game", 1280, 720, true);
  stage.RunFrame({});
  return screen.Read();
}

}  // namespace kelpo
