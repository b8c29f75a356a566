#pragma once

#include "engine/stage/ComponentType.h"
#include "skeletons/PlayerRigWidget.h"
#include "skeletons/SkeletonGraphicFitter.h"

namespace kelpo {

// Makes them known by their names.
inline void RegisterSkeletonComponents() {
  ComponentType::Register<RigWidget, PlayerRigWidget, SkeletonGraphicFitter>();
}

}  // namespace kelpo
