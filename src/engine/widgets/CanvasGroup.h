#pragma once

#include "engine/stage/Component.h"

namespace kelpo {

// Sets the opacity of its object and all objects below, and whether they can be pressed.
class CanvasGroup final : public Component {
 public:
  Field<float> Alpha{this, "Alpha", 1};
  Field<bool> IsInteractable{this, "IsInteractable", true};
};

}  // namespace kelpo
