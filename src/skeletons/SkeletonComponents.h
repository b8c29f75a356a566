#pragma once

#include "engine/stage/ComponentType.h"
#include "skeletons/PlayerRigWidget.h"
#include "skeletons/SkeletonGraphicFitter.h"

namespace kelpo {

// Registers the components, so that templates can name them.
inline void RegisterSkeletonComponents() {
  ComponentType::Register<RigWidget, PlayerRigWidget, SkeletonGraphicFitter>();
}

}  // namespace kelpo
