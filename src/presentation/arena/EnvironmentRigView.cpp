#include "presentation/arena/EnvironmentRigView.h"

#include "engine/picture/SortingGroup.h"

namespace kelpo {

void EnvironmentRigView::OnStart() {
  const EnvironmentRigSettings& settings = VisualizationSettings;
  Dress(*Body, "rigs_environment_" + settings.Name);
  Place().SetPosition(settings.Position);
  Place().LocalScale = {settings.Scale, settings.Scale, 1};
  Object().GetOrAdd<SortingGroup>().SortingOrder = settings.SortingOrder;
  Body->Queue("idle", 0, true);
}

}  // namespace kelpo
