#include <gmock/gmock.h>

#include "app/fixtures/TestGame.h"
#include "definitions/DefinitionsDto.h"
#include "definitions/DropDef.h"
#include "engine/input/UserInput.h"
#include "match/level/Collector.h"
#include "match/level/Pickup.h"
#include "match/players/Player.h"
#include "match/players/PlayerScores.h"
#include "match/players/Profile.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

// Plays with the keyboard only: shoots all the time, collects kelpos and takes them to collectors.
class KeyboardPlayer {
 public:
  KeyboardPlayer(UserInput& input, const Domain& world) : _input(input), _world(world) {
    for (const Player* player : world.All<Player>()) {
      if (player->Profile->IsCurrent()) _self = player;
    }
    _input.SetKey("Space", true);
  }

  bool HasSucceeded() const {
    const PlayerScores& scores = *_self->Profile->Results;
    return scores.ZombiesKilled > 0 && scores.TransferredKelpos > 0;
  }

  void Decide() {
    const Vector2 way = Goal() - _self->Position();
    _input.SetKey("W", way.y > 0.2f), _input.SetKey("S", way.y < -0.2f);
    _input.SetKey("D", way.x > 0.2f), _input.SetKey("A", way.x < -0.2f);
  }

 private:
  Vector2 Goal() const {
    if (_self->Kelpos >= 3) return Nearest<Collector>([](const Collector&) { return true; });
    return Nearest<Pickup>([](const Pickup& it) { return it.DropDef().Name == "Kelpos1"; });
  }
  template <typename T>
  Vector2 Nearest(auto isWanted) const {
    Vector2 nearest = {1000, 1000};
    for (const T* it : _world.All<T>()) {
      const auto distance = [this](Vector2 place) { return Vector2::Distance(place, _self->Position()); };
      if (!it->IsDead && isWanted(*it) && distance(it->Position) < distance(nearest)) nearest = it->Position;
    }
    return nearest.x < 1000 ? nearest : _self->Position();
  }

  UserInput& _input;
  const Domain& _world;
  const Player* _self = nullptr;
};

TEST(Keyboard, IsEnoughToKillZombiesAndDeliverKelpos) {
  const TestLog log;
  TestGame game(1, [](DefinitionsDto& it) {
    // This player can't walk around obstacles. The hedges at the edge stay, or zombies would leave the arena.
    for (LevelDef& level : it.LevelDefs) {
      const Rect inner = level.Rect.Shrink(1);
      std::erase_if(level.Objects, [&](const auto& object) { return inner.Contains(object.Position); });
    }
  });
  game.Player.IsSteeredByTest = true;
  ASSERT_TRUE(game.RunTo(MatchState::InProgress));
  KeyboardPlayer player(game.Stage.The<UserInput>(), game.World()->Domain);
  for (int i = 0; i < 1000 && !player.HasSucceeded(); ++i) {
    player.Decide();
    game.Run(100ms);
  }
  EXPECT_TRUE(player.HasSucceeded());
  using testing::HasSubstr;
  EXPECT_THAT(log.Complaints(),
              testing::ElementsAre(HasSubstr("!!!Bad Connection!!! False"), HasSubstr("Warm up is done!")));
}

}  // namespace
}  // namespace kelpo
