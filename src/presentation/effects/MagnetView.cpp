#include "presentation/effects/MagnetView.h"

#include "ui/events/GameEventBus.h"
#include "ui/events/GameViewEvents.h"

namespace kelpo {

void MagnetView::OnStart() {
  const float growth = 2 * Model->Radius / Circle->StartSize->x;
  Circle->StartSize = Circle->StartSize * growth;
  for (ParticleSystem* inside : {&*Clouds, &*Signs}) inside->Radius = inside->Radius * growth;
  Place().SetPosition(Model->Position());
  The<GameEventBus>().Publish(GameViewEventSkillActivate({"Magnet"}, {Place().Position()}));
}

}  // namespace kelpo
