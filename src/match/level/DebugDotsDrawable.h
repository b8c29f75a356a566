#pragma once

#include <string>
#include <tuple>

#include "entities/MList.h"
#include "entities/Property.h"
#include "foundation/DebugDrawer.h"
#include "match/StepInterfaces.h"

namespace kelpo {

// Shows the points that were reported to DebugToolsProvider, and fades them out.
class DebugDotsDrawable final : public Entity, public ISteppable, public IDebugDrawable {
 public:
  using Dot = std::tuple<Vector2, std::string, float, int>;  // position, "r;g;b", alpha, step of its creation

  Property<MList<Dot>*> Dots{this, "Dots"};

  void Step() override;
  void Draw(IDebugDrawer& drawer) override;

 private:
  int _step = 0;
};

}  // namespace kelpo
