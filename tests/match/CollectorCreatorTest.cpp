#include <gmock/gmock.h>

#include "definitions/fixtures/PlayableSet.h"
#include "match/Timer.h"
#include "match/fixtures/TestMatch.h"
#include "match/level/Collector.h"
#include "match/level/Match.h"

namespace kelpo {
namespace {

using testing::ElementsAre;

struct CollectorCreatorTest : testing::Test {
  void Start() {
    World.Add<Match>([](Match& it) { it.LocationId = 1; }).StartMatch();
    World.Run(3100ms);
  }
  std::vector<int> Ids() const {
    std::vector<int> ids;
    for (const Collector* each : World.Domain.All<Collector>()) ids.push_back(each->CollectorInfoId);
    return ids;
  }
  void Fill(int id) {
    for (Collector* each : World.Domain.All<Collector>()) {
      if (each->CollectorInfoId == id) return each->TransferKelpos(each->RemainingCapacity());
    }
  }

  TestMatch World;
};

TEST_F(CollectorCreatorTest, CollectorsAppearAtTheStartLaterAndWhenOthersAreFull) {
  Start();
  EXPECT_THAT(Ids(), ElementsAre(1, 2));
  Fill(1);
  EXPECT_THAT(Ids(), ElementsAre(2));
  World.Run(3900ms);
  EXPECT_THAT(Ids(), ElementsAre(2));
  World.Run(300ms);
  EXPECT_THAT(Ids(), ElementsAre(2, 1));
  World.Run(40s);
  EXPECT_THAT(Ids(), ElementsAre(2, 1));
  World.Run(1s);
  EXPECT_THAT(Ids(), ElementsAre(2, 1, 3));

  for (const int id : {1, 2, 3}) Fill(id);  // four in total, with the first one
  World.Run(3200ms);
  EXPECT_THAT(Ids(), ElementsAre(4));
}

TEST_F(CollectorCreatorTest, ACollectorUsesItsOwnZonesInTurn) {
  const ChangedPlayableSet set([](DefinitionsDto& it) {
    LevelDef& level = it.LevelDefs[0];
    level.Collectors = {{.Id = 7, .Capacity = 5, .SpawnDelayMs = 1000}};
    level.CollectorSpawnZones = {{{-9, 0, 1, 1}, 7}, {{0, 0, 1, 1}, -1}, {{9, 0, 1, 1}, 7}};
  });
  Start();
  for (const bool isRight : {false, true, false}) {
    ASSERT_THAT(Ids(), ElementsAre(7));
    EXPECT_EQ(World.Domain.Get<Collector>()->Position().x > 0, isRight);
    Fill(7);
    World.Run(1200ms);
  }
}

TEST_F(CollectorCreatorTest, AMatchIsPlayedEvenIfItsLevelHasTooFewZones) {
  const ChangedPlayableSet set([](DefinitionsDto& it) { it.LevelDefs[0].CollectorSpawnZones.resize(1); });
  Start();
  EXPECT_THAT(Ids(), ElementsAre(1));
  EXPECT_TRUE(World.Domain.Get<Match>()->PlayTimer()->IsInProgress());
}

}  // namespace
}  // namespace kelpo
