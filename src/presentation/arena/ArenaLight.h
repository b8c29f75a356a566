#pragma once

#include <vector>

#include "foundation/Color.h"
#include "foundation/Vector2.h"

namespace kelpo {

struct LevelDef;

// The light at each place of an arena: evening light, and that of the lamps.
class ArenaLight {
 public:
  explicit ArenaLight(const LevelDef& level);

  Color operator()(Vector2 at) const;

 private:
  Color _evening;
  std::vector<Vector2> _lamps;
};

}  // namespace kelpo
