#include "definitions/MatchResources.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>

#include "definitions/BaseDataFacade.h"
#include "definitions/DropDef.h"
#include "definitions/EnemySettings.h"
#include "definitions/EnemyViewDef.h"
#include "definitions/LevelDef.h"
#include "definitions/TrapDef.h"
#include "definitions/WeaponDef.h"

namespace kelpo {

namespace {

using Ids = std::vector<std::string>;

std::string Lower(std::string name) {
  std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
  return name;
}

std::vector<const EnemyViewDef*> EnemiesOf(int level) {
  std::vector<const EnemyViewDef*> views;
  for (const EnemyType& type : BaseDataFacade::Instance().EnemySettingsDefs[level].EnemyTypes) {
    for (const EnemySubType& kind : type.SubTypes) views.push_back(&kind.EnemyViewDef());
  }
  return views;
}

Ids SceneOf(const LevelDef& level) {
  const auto scene = [&level](const char* format) { return fmt::format(fmt::runtime(format), level.Id); };
  Ids ids{scene("textures_scenes_{}_base_minimap"), scene("textures_scenes_{}_base_hugeback"),
          "prefabs_scenes_common_borderfog"};
  const auto has = [&level](ObjectType type) {
    return std::ranges::any_of(level.Objects, [type](const auto& object) { return object.Type == type; });
  };
  if (has(ObjectType::Obstacle)) ids.push_back(scene("atlases_scenes_{}_obstacles"));
  if (has(ObjectType::Decal)) ids.push_back(scene("atlases_scenes_{}_decals"));
  if (has(ObjectType::Decor)) ids.push_back(scene("atlases_scenes_{}_decors"));
  ids.insert(ids.end(),
             {"atlases_effects_wallperk", "prefabs_screens_startingmatchscreen", "prefabs_screens_scorepopup",
              "atlases_mainhud", "prefabs_screens_mainhud", "prefabs_screens_mainhudvignette",
              "prefabs_screens_tutorialhint", "prefabs_screens_tutorialfinger",
              "prefabs_informers_playerinformer", "prefabs_informers_collectorinformer"});
  return ids;
}

Ids SoundsOf(int level) {
  Ids ids{fmt::format("sounds_music_scenes_{}", level), "sounds_music_matchresult",
          "sounds_matchresultplayerreaction", "sounds_weapons", "sounds_perks"};
  for (const EnemyViewDef* view : EnemiesOf(level)) {
    for (const String& id : view->SoundResourceId) {
      if (std::ranges::find(ids, id) == ids.end()) ids.push_back(id);
    }
  }
  return ids;
}

Ids RigsOf(const LevelDef& level, bool isTutorial) {
  const BaseDataFacade& definitions = BaseDataFacade::Instance();
  Ids ids;
  for (const CollectorInfo& collector : level.Collectors) {
    ids.push_back("rigs_collectors_" + Lower(collector.GraphicsName) + "_idle");
    ids.push_back("rigs_collectors_" + Lower(collector.GraphicsName) + "_blink");
  }
  for (const DropDef& drop : definitions.DropDefs) ids.push_back(Lower(drop.Skeleton()));
  for (const EnemyViewDef* view : EnemiesOf(level.Id)) {
    ids.push_back(Lower(view->BodySkeleton()));
    if (view->HasAttackEffectRig) ids.push_back(Lower(view->AttackSkeleton()));
  }
  for (const char* effect : {"overlays_ink", "playerdeath", "enemyexplosion", "shield", "grave", "bait"})
    ids.push_back(std::string("rigs_effects_") + effect);
  for (const WeaponDef& weapon : definitions.WeaponDefs) {
    if (weapon.Bullet) ids.push_back(Lower(weapon.Bullet->Skeleton()));
  }
  for (const TrapDef& trap : definitions.TrapDefs) ids.push_back(Lower(trap.Skeleton()));
  if (!isTutorial) return ids;
  for (const char* thing :
       {"baloons", "carzombie", "downwindowzombie1", "downwindowzombie2", "fancezombie1", "fancezombie2",
        "fancezombie3", "fatzombie", "poolzombie", "topwindowzombie", "van2", "kelposign"})
    ids.push_back(std::string("rigs_environment_") + thing);
  return ids;
}

}  // namespace

MatchResources::MatchResources(const LevelDef& level, bool isTutorial)
    : Scene(SceneOf(level)), Sounds(SoundsOf(level.Id)), Rigs(RigsOf(level, isTutorial)) {}

std::vector<std::string> MatchResources::All() const {
  std::vector<std::string> ids = Scene;
  ids.insert(ids.end(), Sounds.begin(), Sounds.end());
  ids.insert(ids.end(), Rigs.begin(), Rigs.end());
  return ids;
}

}  // namespace kelpo
