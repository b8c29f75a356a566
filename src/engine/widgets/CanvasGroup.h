#pragma once

#include "engine/stage/Component.h"

namespace kelpo {

// Fades its object and all below it, and lets them be pressed or not.
class CanvasGroup final : public Component {
 public:
  Field<float> Alpha{this, "Alpha", 1};
  Field<bool> IsInteractable{this, "IsInteractable", true};
};

}  // namespace kelpo
