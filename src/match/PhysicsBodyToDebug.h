#pragma once

#include <string>
#include <tuple>
#include <vector>

#include "entities/MList.h"
#include "foundation/DebugDrawer.h"
#include "match/ModelPool.h"

namespace kelpo {

// The outline of a body in the server's physics, which clients can show for debugging.
class PhysicsBodyToDebug final : public Entity, public IPoolable<PhysicsBodyToDebug>, public IDebugDrawable {
 public:
  // A polygon: its points and false. A circle: its centre, (radius, 0) and true.
  using Shape = std::tuple<std::vector<Vector2>, bool>;

  Property<MList<Shape>*> Shapes{this, "Shapes", Replicated};
  Property<std::string> DebugInfo{this, "DebugInfo", Replicated};
  Property<std::int64_t> Id{this, "Id", Replicated};
  Property<bool> IsStatic{this, "IsStatic", Replicated};
  Property<Vector2> Position{this, "Position", Replicated};
  Property<ModelPool<PhysicsBodyToDebug>*> Pool{this, "Pool", Replicated};

  void OnReturningToGame() override {}
  void OnReturningToPool() override;
  void Draw(IDebugDrawer& drawer) override;
};

}  // namespace kelpo
