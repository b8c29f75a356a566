#pragma once

#include "engine/picture/Device.h"
#include "engine/stage/Stage.h"

namespace kelpo {

// What a stage looks like now. Elsewhere nothing is drawn, which would take most of a test's time.
inline Image LookAt(Stage& stage) {
  Device screen("game", 1280, 720, true);
  stage.RunFrame({});
  return screen.Read();
}

}  // namespace kelpo
