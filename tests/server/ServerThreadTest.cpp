#include <gtest/gtest.h>

#include "definitions/fixtures/PlayableSet.h"
#include "engine/TempFolder.h"
#include "server/ServerThread.h"

namespace kelpo {
namespace {

TEST(ServerThread, RejectsIncompleteDefinitions) {
  const ChangedPlayableSet set([](DefinitionsDto& it) { it.EnemySettingsDefs.clear(); });
  const TempFolder folder;
  EXPECT_THROW(ServerThread({.DataFolder = folder.Path()}), std::invalid_argument);
}

}  // namespace
}  // namespace kelpo
