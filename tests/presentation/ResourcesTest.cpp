#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <set>

#include "definitions/AttributeDef.h"
#include "definitions/BackPackDef.h"
#include "definitions/ChestDef.h"
#include "definitions/DecorDef.h"
#include "definitions/DropDef.h"
#include "definitions/EnemyViewDef.h"
#include "definitions/LevelDef.h"
#include "definitions/MatchmakingStickerDef.h"
#include "definitions/ObstacleDef.h"
#include "definitions/PerkDef.h"
#include "definitions/ResourceDef.h"
#include "definitions/SkinDef.h"
#include "definitions/TrapDef.h"
#include "definitions/WeaponDef.h"
#include "definitions/fixtures/PlayableSet.h"
#include "engine/EngineComponents.h"
#include "engine/assets/AssetLibrary.h"
#include "engine/assets/EngineAssets.h"
#include "engine/machine/Files.h"
#include "engine/picture/SpriteAtlas.h"
#include "engine/skeleton/SkeletonData.h"
#include "presentation/BaseResources.h"
#include "presentation/BattleViewResources.h"
#include "resources/ResourceCatalogue.h"
#include "resources/Sprites.h"
#include "ui/UIComponents.h"

namespace kelpo {
namespace {

// All that a game server offers, opened at once, and what was wanted of it in vain.
class Offer {
 public:
  Offer() {
    const std::filesystem::path folder = RESOURCES_FOLDER;
    const auto files = CatalogueFiles::Read(ReadBytes(folder / CatalogueFiles::Archive));
    std::map<std::int64_t, std::shared_ptr<Bundle>> bundles;
    for (const PhysicalFile& file : files.PhysicalFiles) {
      const auto path = folder / std::string(file.Platform) / (file.Url + "." + file.Locale);
      bundles[file.FileId] = _library.Open(ReadBytes(path), file.Url);
    }
    for (const LogicalFile& file : files.LogicalFiles) {
      Try([&] { _assets[file.ResourceId] = bundles.at(file.FileId)->Load(nullptr, file.AssetName); });
    }
  }

  template <typename T>
  std::shared_ptr<T> Get(const std::string& id) {
    const Value& asset = _assets[id];
    if (const auto* found = asset.If<std::shared_ptr<T>>()) return *found;
    Missing.insert(id);
    return nullptr;
  }
  void Want(const std::string& id) {
    if (_assets[id].IsEmpty()) Missing.insert(id);
  }
  void WantSprite(const std::string& atlas, const std::string& name) {
    const auto found = Get<SpriteAtlas>(atlas);
    if (found != nullptr && found->Find(name) == nullptr) Missing.insert(atlas + "/" + name);
  }
  void WantClips(const std::string& rig, const std::vector<std::string>& clips) {
    const auto data = Get<SkeletonData>(rig);
    for (const std::string& clip : clips) {
      if (data != nullptr && data->FindClip(clip) == nullptr) Missing.insert(rig + ": " + clip);
    }
  }

  std::set<std::string> Missing;

 private:
  void Try(const std::function<void()>& work) {
    try {
      work();
    } catch (const std::exception& error) {
      Missing.insert(error.what());
    }
  }

  AssetLibrary _library{(RegisterEngineComponents(), RegisterUIComponents(), EngineAssetTypes())};
  std::map<std::string, Value> _assets;
};

std::string Lower(std::string text) {
  for (char& letter : text) letter = static_cast<char>(std::tolower(letter));
  return text;
}

void WantWhatIsLoadedBeforehand(Offer& all, const BaseDataFacade& definitions) {
  for (const std::string& id : SoundResources) all.Want(id);
  for (const std::string& id : ResourceSystemBaseResources) all.Want(id);
  for (const LevelDef& level : definitions.LevelDefs) {
    const bool isTutorial = level.Id == 7;
    const BattleViewResources match({level.Id, isTutorial ? RoomTypeCode::Tutorial : RoomTypeCode::PVP});
    for (const std::string& id : match.All()) all.Want(id);
    for (const char* name : {"Icon", "Background"})
      all.WantSprite("atlases_scenes_" + std::to_string(level.Id) + "_meta", name);
  }
  for (const char* day : {"1", "2", "3", "7", "SOON"})
    all.WantSprite("atlases_scenes_common_bigicons", std::string("BigIcon_") + day);
}

void WantIcons(Offer& all, const BaseDataFacade& definitions) {
  const auto want = [&all](const std::string& icon) {
    all.WantSprite("atlases_icons_" + Lower(icon.substr(0, icon.find('/'))), FixSpriteName(icon));
  };
  for (const BaseInventoryItemDef& item : definitions.InventoryItems) {
    std::string name = item.Info->Icon;
    want(name);
    name[name.find('/')] = '-';
    all.WantSprite("atlases_icons_menu", name);
    if (dynamic_cast<const WeaponDef*>(&item) != nullptr)
      all.WantSprite("atlases_icons_menu", name + "_disabled");
  }
  for (const ResourceDef& it : definitions.ResourceDefs) want(it.Info->Icon);
  for (const AttributeDef& it : definitions.Attributes) want(it.Info->Icon);
  for (const ChestDef& it : definitions.ChestDefs) {
    if (it.Info) all.WantSprite("atlases_icons_chests", "Chests_" + FixSpriteName(it.Info->Icon));
  }
  for (const MatchmakingStickerDef& it : definitions.MatchmakingStickerDefs)
    all.WantSprite("atlases_icons_stickers", it.Name);
  for (const PerkDef& it : definitions.PerkDefs) {
    for (const char* state : {"_enabled", "_disabled", "_assist"})
      all.WantSprite("atlases_mainhud", "Perks-" + it.Name + state);
  }
  for (const char* reason : {"zombie", "fire", "electric", "trap"})
    all.WantSprite("atlases_mainhud", std::string("Icons-dead_by_") + reason);
  for (const SkinDef& it : definitions.SkinDefs) {
    for (const char* state : {"", "_inactive"}) all.WantSprite("atlases_avatars", it.Name + state);
  }
}

void WantWhatStandsInTheArena(Offer& all, const BaseDataFacade& definitions) {
  for (const LevelDef& level : definitions.LevelDefs) {
    const std::string scene = "atlases_scenes_" + std::to_string(level.Id);
    for (const LevelDef::ObjectOnLevel& object : level.Objects) {
      if (object.Type == ObjectType::Obstacle)
        all.WantSprite(scene + "_obstacles", definitions.ObstacleDefs[object.DefId].Name);
      if (object.Type == ObjectType::Decor)
        all.WantSprite(scene + "_decors", definitions.DecorDefs[object.DefId].Name);
      if (object.Type == ObjectType::Decal) all.WantSprite(scene + "_decals", object.DefName);
    }
    for (const CollectorInfo& it : level.Collectors)
      all.WantClips("rigs_collectors_" + Lower(it.GraphicsName) + "_idle",
                    {"appear", "passive", "active", "get", "disappear"});
  }
  for (const EnemyViewDef& it : definitions.EnemyViewDefs) {
    const auto& own = *it.Animations;
    std::vector<std::string> clips{"appear",  "walk_ref", own.Attack,   own.Damage,
                                   own.Death, own.Idle,   own.SlowWalk, own.Aggr};
    clips.insert(clips.end(), own.Walks.begin(), own.Walks.end());
    all.WantClips("rigs_enemies_" + Lower(it.Name) + "_body", clips);
  }
  for (const DropDef& it : definitions.DropDefs)
    all.WantClips("rigs_drops_" + Lower(it.Info->Icon), {"idle"});
  for (const TrapDef& it : definitions.TrapDefs)
    all.WantClips("rigs_traps_" + Lower(it.Name), {"appear", "idle", "disappear"});
  for (const WeaponDef& it : definitions.WeaponDefs) {
    if (it.Bullet)
      all.WantClips("rigs_bullets_" + Lower(it.Bullet->GraphicsName), {"idle", it.Bullet->DeathAnimation});
  }
}

TEST(Resources, HoldWhateverIsAskedFor) {
  const BaseDataFacade& definitions = UsePlayableSet();
  Offer all;
  WantWhatIsLoadedBeforehand(all, definitions);
  WantIcons(all, definitions);
  WantWhatStandsInTheArena(all, definitions);

  // Templates come with the screens and views that they belong to.
  std::erase_if(all.Missing, [](const std::string& it) { return it.find("prefabs_") != it.npos; });
  EXPECT_THAT(all.Missing, testing::IsEmpty());
}

}  // namespace
}  // namespace kelpo
