#include "match/perks/WallPerk.h"

#include "entities/Container.h"
#include "match/perks/Wall.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "replication/PackWriter.h"

namespace kelpo {

// It must stand for the clients to the last bit where it stands here: they walk along it ahead of the server.
void WallPerk::Apply(Player& applier, Vector2 target) {
  Create<Wall>([&](Wall& wall) {
    wall.Position = PackWriter::AsRead(target);
    wall.Radius = PackWriter::AsRead(Radius());
    wall.CreatorProfile = applier.Profile;
    wall.Timer->Start(std::chrono::milliseconds(Duration()));
  });
}

}  // namespace kelpo
