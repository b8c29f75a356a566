#include "match/perks/Wall.h"

#include <stdexcept>

#include "match/players/Profile.h"

namespace kelpo {

bool Wall::ContainsPoint(Vector2) const { throw std::logic_error("Wall::ContainsPoint isn't built yet"); }

Profile* Wall::KillAssistTriggeredBy() const { return CreatorProfile; }

}  // namespace kelpo
