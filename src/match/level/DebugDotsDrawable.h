#pragma once

#include <string>
#include <tuple>

#include "entities/MList.h"
#include "foundation/Vector2.h"

namespace kelpo {

// Shows points that somebody reported, for a while.
class DebugDotsDrawable final : public Entity {
 public:
  using Dot = std::tuple<Vector2, std::string, float, int>;  // where, "r;g;b", alpha, the step of its birth

  Property<MList<Dot>*> Dots{this, "Dots"};
};

}  // namespace kelpo
