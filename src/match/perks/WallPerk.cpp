#include "match/perks/WallPerk.h"

#include "entities/Container.h"
#include "match/perks/Wall.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "replication/PackWriter.h"

namespace kelpo {

// Uses position and radius as the clients will read them. Clients predict movement along the wall, so it must
// be exactly the same there.
void WallPerk::Apply(Player& applier, Vector2 target) {
  Create<Wall>([&](Wall& wall) {
    wall.Position = PackWriter::AsRead(target);
    wall.Radius = PackWriter::AsRead(Radius());
    wall.CreatorProfile = applier.Profile;
    wall.Timer->Start(std::chrono::milliseconds(Duration()));
  });
}

}  // namespace kelpo
