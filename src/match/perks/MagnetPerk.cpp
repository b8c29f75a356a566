#include "match/perks/MagnetPerk.h"

#include "entities/Container.h"
#include "match/perks/Magnet.h"
#include "match/players/Player.h"

namespace kelpo {

void MagnetPerk::Apply(Player& applier, Vector2 target) {
  Create<Magnet>([&](Magnet& magnet) {
    magnet.Position = target;
    magnet.OwnerPlayer = &applier;
    magnet.Radius = Radius();
    magnet.Duration = Duration();
  });
}

}  // namespace kelpo
