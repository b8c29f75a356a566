#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <map>
#include <set>

#include "catalogue/ResourceCatalogue.h"
#include "definitions/LevelDef.h"
#include "definitions/fixtures/PlayableSet.h"
#include "engine/assets/AssetLibrary.h"
#include "engine/assets/EngineAssets.h"
#include "machine/Files.h"
#include "presentation/BaseResources.h"
#include "presentation/BattleViewResources.h"
#include "presentation/GameView.h"
#include "screens/Screens.h"

namespace kelpo {
namespace {

// All resources that are loaded in advance: at the start, and for each match.
std::set<std::string> AskedFor() {
  std::set<std::string> ids(SoundResources.begin(), SoundResources.end());
  ids.insert(ResourceSystemBaseResources.begin(), ResourceSystemBaseResources.end());
  ids.insert("atlases_scenes_common_bigicons");
  for (const LevelDef& level : UsePlayableSet().LevelDefs) {
    const auto room = level.Id == TutorialLevel ? RoomTypeCode::Tutorial : RoomTypeCode::PVP;
    const auto match = BattleViewResources({level.Id, room}).All();
    ids.insert(match.begin(), match.end());
    ids.insert("atlases_scenes_" + std::to_string(level.Id) + "_meta");
  }
  return ids;
}

TEST(Resources, AreComplete) {
  AssetLibrary library((RegisterScreenComponents(), RegisterViews(), EngineAssetTypes()));
  const auto program = library.Open(ReadBytes(PROGRAM_BUNDLE), "program");
  const std::filesystem::path folder = RESOURCES "/master";
  const auto files = CatalogueFiles::Read(ReadBytes(folder / CatalogueFiles::Archive));
  std::map<std::int64_t, std::shared_ptr<Bundle>> bundles;
  for (const PhysicalFile& file : files.PhysicalFiles) {
    const auto path = folder / std::string(file.Platform) / (file.Url + "." + file.Locale);
    bundles[file.FileId] = library.Open(ReadBytes(path), file.Url);
  }

  std::set<std::string> missing = AskedFor();
  for (const LogicalFile& file : files.LogicalFiles) {
    missing.erase(file.ResourceId);
    EXPECT_NO_THROW(bundles.at(file.FileId)->Load(nullptr, file.AssetName)) << file.ResourceId;
  }
  EXPECT_THAT(missing, testing::IsEmpty());
}

TEST(BattleViewResources, DependOnTheLevel) {
  const ChangedPlayableSet change([](DefinitionsDto& set) {
    for (LevelDef& level : set.LevelDefs) {
      std::erase_if(level.Objects, [](const auto& object) { return object.Type != ObjectType::Decor; });
    }
  });
  const BattleViewResources match({3, RoomTypeCode::PVP});
  EXPECT_THAT(std::vector(match.Scene.begin(), match.Scene.begin() + 5),
              testing::ElementsAre("textures_scenes_3_base_minimap", "textures_scenes_3_base_hugeback",
                                   "prefabs_scenes_common_borderfog", "atlases_scenes_3_decors",
                                   "atlases_effects_wallperk"));
  EXPECT_EQ(BattleViewResources({TutorialLevel, RoomTypeCode::Tutorial}).Rigs.back(),
            "rigs_environment_kelposign");
  EXPECT_NE(BattleViewResources({TutorialLevel, RoomTypeCode::PVP}).Rigs.back(),
            "rigs_environment_kelposign");
  EXPECT_THROW(BattleViewResources({99, RoomTypeCode::PVP}), std::invalid_argument);
}

}  // namespace
}  // namespace kelpo
