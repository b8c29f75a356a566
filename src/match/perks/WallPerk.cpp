#include "match/perks/WallPerk.h"

#include "entities/Container.h"
#include "match/perks/Wall.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"

namespace kelpo {

void WallPerk::Apply(Player& applier, Vector2 target) {
  Create<Wall>([&](Wall& wall) {
    wall.Position = target;
    wall.Radius = Radius();
    wall.CreatorProfile = applier.Profile;
    wall.Timer->Start(std::chrono::milliseconds(Duration()));
  });
}

}  // namespace kelpo
