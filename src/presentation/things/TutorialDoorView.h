#pragma once

#include "engine/picture/SpriteRenderer.h"
#include "presentation/View.h"
#include "scenarios/steps/WorldSteps.h"

namespace kelpo {

// A piece of a barrier in the tutorial.
class TutorialDoorView final : public View<TutorialDoor> {
 private:
  Child<SpriteRenderer> Picture{this};

  void OnStart() override;
  void Rules(ListenerContext& context) override;
};

}  // namespace kelpo
