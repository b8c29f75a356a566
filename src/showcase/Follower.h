#pragma once

#include "engine/stage/Component.h"

namespace kelpo {

// Keeps a camera on the hero, and the arena's edge out of the picture.
class Follower final : public Component {
 private:
  void OnLateUpdate() override;
};

}  // namespace kelpo
