#include <fmt/format.h>
#include <gtest/gtest.h>

#include "app/fixtures/TestGame.h"
#include "definitions/DefValidators.h"
#include "definitions/fixtures/PlayableSet.h"
#include "definitions/fixtures/RandomDefinitions.h"
#include "support/LongRun.h"

namespace kelpo {
namespace {

// A client may get any definitions from a server. This plays a match and the tutorial with random ones, and
// only checks that the game doesn't crash or hang. SEED=n repeats the set that was printed last.
TEST(RandomDefinitions, NeverCrashTheGame) {
  const int first = FromEnvironment("SEED", 1);
  for (int seed = first; seed < first + Times(3); ++seed) {
    Rnd rnd(seed);
    std::string changes;
    DefinitionsDto set = RandomDefinitions(rnd, changes, true);
    fmt::print("SEED={}\n{}", seed, changes);
    std::fflush(stdout);
    try {
      ValidateNumbers(set);
      TestGame game(1 + seed % 3, [&](DefinitionsDto& it) {
        std::swap(set.ScheduleLocationDefs, it.ScheduleLocationDefs);
        it = std::move(set);
      });
      game.Run(15s);
      game.Look();  // draws the picture
      game.Player.PlaysAgain = false;
      game.Player.Client.Rooms.RoomJoin(RoomTypeCode::Tutorial);
      game.Run(15s);
      game.Look();
    } catch (const std::exception& error) {  // refused, or too incomplete for a server or the view
      fmt::print("=> {}\n", error.what());
    }
  }
  UsePlayableSet();
}

}  // namespace
}  // namespace kelpo
