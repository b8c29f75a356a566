#include "match/level/CollectorCreator.h"

#include <stdexcept>

namespace kelpo {

void CollectorCreator::AddCollectorToSpawn(const CollectorInfo&, int) {
  throw std::logic_error("CollectorCreator isn't built yet");
}

}  // namespace kelpo
