#include <gtest/gtest.h>

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <nlohmann/json.hpp>
#include <set>

#include "definitions/fixtures/PlayableSet.h"
#include "engine/EngineComponents.h"
#include "engine/assets/AssetLibrary.h"
#include "engine/assets/EngineAssets.h"
#include "engine/assets/TextAsset.h"
#include "engine/picture/SpriteAtlas.h"
#include "engine/skeleton/SkeletonReader.h"
#include "engine/sound/SoundBank.h"
#include "engine/sound/Speaker.h"
#include "engine/stage/ObjectTemplate.h"
#include "machine/Files.h"
#include "machine/fixtures/BytesOf.h"

// These tests go through all names of pictures, texts and sounds in the definitions and the game, and list
// those that don't exist.

namespace kelpo {
namespace {

std::string Lower(std::string text) {
  std::transform(text.begin(), text.end(), text.begin(), [](unsigned char c) { return std::tolower(c); });
  return text;
}

std::string Replace(std::string text, char old, char now) {
  std::replace(text.begin(), text.end(), old, now);
  return text;
}

class ContentTest : public testing::Test {
 protected:
  static void SetUpTestSuite() { RegisterEngineComponents(); }

  template <typename T>
  static std::shared_ptr<T> Find(const std::string& id) {
    auto found = Library().Find<T>(id);
    EXPECT_NE(found, nullptr) << id;
    return found;
  }

  static void ExpectSprite(const std::string& atlas, const std::string& name) {
    const auto found = Find<SpriteAtlas>(atlas);
    EXPECT_TRUE(found != nullptr && found->Find(name) != nullptr) << atlas << " has no " << name;
  }

  static void ExpectMoves(const SkeletonData& skeleton, const std::string& id,
                          const std::vector<String>& names) {
    for (const String& name : names) EXPECT_NE(skeleton.FindClip(name), nullptr) << id << " can't " << name;
  }
  static void ExpectRig(const std::string& id, const std::vector<String>& moves) {
    if (const auto skeleton = Find<SkeletonData>(id)) ExpectMoves(*skeleton, id, moves);
  }

  // One side of a hero with some equipment.
  static SkeletonData Hero(const std::string& side, const std::vector<std::string>& equipment) {
    SkeletonData hero;
    for (std::string part : equipment) {
      const auto atlas = Find<SpriteAtlas>(part);
      const auto text = Find<TextAsset>(part + side);
      if (atlas != nullptr && text != nullptr) ReadSkeleton(text->Text, part, {atlas}, 1.0f / 300, hero);
    }
    return hero;
  }
  void ExpectAttachment(const SkeletonData& hero, const Optional<PlayerSkeletonAttachment>& attachment) {
    if (!attachment) return;
    const int slot = hero.FindSlot(_defs.PlayerDef->SlotNames.At(attachment->Slot));
    ASSERT_GE(slot, 0) << attachment->AttachmentName;
    EXPECT_NE(hero.DefaultSkin()->Find(slot, attachment->AttachmentName), nullptr)
        << attachment->AttachmentName;
  }

  static std::set<std::string> EventsOf(const std::string& group) {
    std::set<std::string> events;
    const auto found = Find<TextGroupAsset>(group);
    if (found == nullptr) return events;
    for (const TextAsset& bank : found->TextAssets) {
      for (const auto& event : ReadBank(BytesOf(bank.Text), bank.Name)) events.insert(event->Path);
    }
    return events;
  }

  const BaseDataFacade& _defs = UsePlayableSet();

 private:
  static AssetLibrary& Library() {
    static AssetLibrary library(EngineAssetTypes());
    static const auto bundles = OpenAll(library);
    return library;
  }
  static std::vector<std::shared_ptr<Bundle>> OpenAll(AssetLibrary& library) {
    std::vector<std::shared_ptr<Bundle>> bundles;
    for (const auto& file : std::filesystem::recursive_directory_iterator(RESOURCES "/master")) {
      if (file.path().extension() != ".default") continue;
      bundles.push_back(library.Open(ReadBytes(file), file.path().stem()));
    }
    return bundles;
  }
};

TEST_F(ContentTest, HasEveryLocationWithItsObjects) {
  for (const LevelDef& level : _defs.LevelDefs) {
    const std::string scene = "scenes_" + std::to_string(level.Id) + "_";
    Find<Texture>("textures_" + scene + "base_hugeback");
    Find<Texture>("textures_" + scene + "base_minimap");
    for (const char* name : {"Icon", "Background"}) ExpectSprite("atlases_" + scene + "meta", name);
    ExpectSprite("atlases_scenes_common_bigicons", "BigIcon_" + std::to_string(level.Id));
    for (const auto& object : level.Objects) {
      const bool isObstacle = object.Type == ObjectType::Obstacle;
      const String& name = isObstacle ? _defs.ObstacleDefs[object.DefId].Name : object.DefName;
      const char* kind = isObstacle ? "obstacles" : object.Type == ObjectType::Decal ? "decals" : "decors";
      ExpectSprite("atlases_" + scene + kind, name);
    }
    for (const CollectorInfo& collector : level.Collectors) {
      for (const char* part : {"_idle", "_blink"}) {
        ExpectRig("rigs_collectors_" + Lower(collector.GraphicsName) + part,
                  {"appear", "passive", "active", "get", "disappear"});
      }
    }
  }
  ExpectSprite("atlases_scenes_common_bigicons", "BigIcon_SOON");
  Find<ObjectTemplate>("prefabs_scenes_common_borderfog");
}

TEST_F(ContentTest, DressesEveryHero) {
  std::vector<std::string> parts{"rigs_hero_base"};
  for (const WeaponDef& weapon : _defs.WeaponDefs) {
    parts.push_back("rigs_hero_" + weapon.SkeletonDescription->ResourceName);
  }
  for (const BackPackDef& bag : _defs.BackPackDefs) {
    parts.push_back("rigs_hero_backpacks_" + bag.SkeletonDescription->ResourceName);
  }
  const SkeletonData front = Hero("_front", parts);
  const SkeletonData back = Hero("_back", parts);

  for (const SkinDef& skin : _defs.SkinDefs) {
    EXPECT_NE(front.FindSkin(skin.Name), nullptr) << skin.Name;
    EXPECT_NE(back.FindSkin(skin.Name), nullptr) << skin.Name;
    ExpectMoves(front, "The hero", {"lobby_" + skin.Name});
  }
  for (const WeaponDef& weapon : _defs.WeaponDefs) {
    const auto& held = *weapon.SkeletonDescription;
    for (const auto& attachment : {held.FrontRangeSide, held.FrontRangeDiagonal, held.FrontRangeDown,
                                   held.FrontRangeOnBack, held.FrontMeleeSide, held.FrontMeleeDown,
                                   held.FrontMeleeDownDropped, held.FrontMeleeMenu, held.FrontMeleeOnBack}) {
      ExpectAttachment(front, attachment);
    }
    for (const auto& attachment : {held.BackRangeUp, held.BackRangeOnBack, held.BackMeleeUp,
                                   held.BackMeleeUpDropped, held.BackMeleeOnBack}) {
      ExpectAttachment(back, attachment);
    }
    const auto& moves = *weapon.Animations;
    for (const SkeletonData* side : {&front, &back}) {
      ExpectMoves(*side, weapon.Name,
                  {moves.ShootSideTop, moves.Shoot, moves.ShootSideBottom, moves.ShootBottom, moves.AimTop,
                   moves.AimBottom, moves.Aim, moves.AimWithRunTop, moves.AimWithRun, moves.ReloadingTop,
                   moves.Reloading, moves.ReloadingBottom});
    }
  }
  for (const BackPackDef& bag : _defs.BackPackDefs) {
    ExpectAttachment(front, bag.SkeletonDescription->FrontAttachment);
    ExpectAttachment(back, bag.SkeletonDescription->BackAttachment);
  }
  for (const SkeletonData* side : {&front, &back}) {
    EXPECT_GE(side->FindBone("head"), 0);
    ExpectMoves(
        *side, "The hero",
        {"idle", "idle_down", "run", "run_front", "run_down", "run_back", "run_back_down", "damage", "die",
         "start_menu_jump", "start_menu_idle2", "start_menu_look", "1st", "2nd", "3rd", "4th"});
  }
}

TEST_F(ContentTest, HasAnimationsForEverythingThatMoves) {
  for (const EnemyViewDef& enemy : _defs.EnemyViewDefs) {
    const std::string id = "rigs_enemies_" + Lower(enemy.Name);
    const auto& moves = *enemy.Animations;
    ExpectRig(id + "_body", {moves.Attack, moves.Damage, moves.Death, moves.Idle, moves.SlowWalk, moves.Aggr,
                             "appear", "walk_ref", "slow_walk_ref"});
    ExpectRig(id + "_body", moves.Walks);
    if (enemy.HasAttackEffectRig) ExpectRig(id + "_attack", {moves.Attack, moves.Damage});
  }
  for (const DropDef& drop : _defs.DropDefs) ExpectRig("rigs_drops_" + drop.Info->Icon, {"idle"});
  for (const TrapDef& trap : _defs.TrapDefs) {
    ExpectRig("rigs_traps_" + Lower(trap.Name), {"appear", "idle", "disappear"});
  }
  for (const WeaponDef& weapon : _defs.WeaponDefs) {
    if (weapon.Bullet) {
      ExpectRig("rigs_bullets_" + Lower(weapon.Bullet->GraphicsName),
                {"idle", weapon.Bullet->DeathAnimation});
    }
    if (!weapon.ShootingEffectName.empty()) {
      Find<ObjectTemplate>("fxs_prefabs_battle_" + Lower(weapon.ShootingEffectName));
    }
  }
  for (const char* effect : {"playerdeath", "grave", "shield", "bait", "overlays_ink"}) {
    ExpectRig(std::string("rigs_effects_") + effect, {"appear", "idle", "disappear"});
  }
  ExpectRig("rigs_effects_enemyexplosion", {});
  for (const char* effect : {"fx_bubblesburn", "fx_magnet", "perk", "perk_fin"}) {
    Find<ObjectTemplate>(std::string("fxs_prefabs_battle_") + effect);
  }
  for (const char* neighbour :
       {"baloons", "carzombie", "downwindowzombie1", "downwindowzombie2", "fancezombie1", "fancezombie2",
        "fancezombie3", "fatzombie", "poolzombie", "topwindowzombie"}) {
    ExpectRig(std::string("rigs_environment_") + neighbour, {"idle"});
  }
  ExpectRig("rigs_environment_van2", {"1", "2", "3", "4"});
  ExpectRig("rigs_environment_kelposign", {"1", "2", "3"});
}

TEST_F(ContentTest, HasAnIconForEverything) {
  const auto expectIcon = [](const Optional<DescriptiveInfo>& info) {
    const auto slash = info->Icon.find('/');
    ASSERT_NE(slash, info->Icon.npos) << info->Icon;
    ExpectSprite("atlases_icons_" + Lower(info->Icon.substr(0, slash)), info->Icon.substr(slash + 1));
  };
  const auto expectMenuIcon = [&](const BaseInventoryItemDef& item) {
    expectIcon(item.Info);
    ExpectSprite("atlases_icons_menu", Replace(item.Info->Icon, '/', '-'));
  };
  for (const WeaponDef& weapon : _defs.WeaponDefs) {
    expectMenuIcon(weapon);
    ExpectSprite("atlases_icons_menu", Replace(weapon.Info->Icon, '/', '-') + "_disabled");
  }
  for (const BackPackDef& bag : _defs.BackPackDefs) expectMenuIcon(bag);
  for (const PerkDef& perk : _defs.PerkDefs) {
    expectMenuIcon(perk);
    for (const char* state : {"_enabled", "_disabled", "_assist"}) {
      ExpectSprite("atlases_mainhud", Replace(perk.Info->Icon, '/', '-') + state);
    }
  }
  for (const SkinDef& skin : _defs.SkinDefs) {
    expectMenuIcon(skin);
    ExpectSprite("atlases_avatars", skin.Name);
    ExpectSprite("atlases_avatars", skin.Name + "_inactive");
  }
  for (const AttributeDef& attribute : _defs.Attributes) expectIcon(attribute.Info);
  for (const ResourceDef& resource : _defs.ResourceDefs) expectIcon(resource.Info);
  for (const MatchmakingStickerDef& sticker : _defs.MatchmakingStickerDefs) {
    ExpectSprite("atlases_icons_stickers", sticker.Name);
    ExpectRig("rigs_ui_stickers", {sticker.Name + "_move"});
    EXPECT_NE(Find<SkeletonData>("rigs_ui_stickers")->FindSkin(sticker.Name), nullptr) << sticker.Name;
  }
  for (const ChestDef& chest : _defs.ChestDefs) {
    if (!chest.Info) continue;  // loot
    ExpectSprite("atlases_icons_chests", Replace(chest.Info->Icon, '/', '_'));
    EXPECT_NE(Find<SkeletonData>("rigs_ui_chests")->FindSkin(chest.ChestSkinName), nullptr)
        << chest.ChestSkinName;
  }
  ExpectRig("rigs_ui_chests", {"appear", "idle", "open", "open_idle"});

  ExpectSprite("atlases_icons_stats", "PerkTarget");
  ExpectSprite("atlases_avatars", "zombie");
  ExpectSprite("atlases_common", "collector");
  for (const char* cause : {"zombie", "fire", "electric", "trap"}) {
    ExpectSprite("atlases_mainhud", std::string("Icons-dead_by_") + cause);
  }
  for (const char* atlas : {"arsenal", "backgrounds", "final", "titlescreen", "masks", "tutorial", "tips",
                            "preloader", "effects_wallperk"}) {
    Find<SpriteAtlas>(std::string("atlases_") + atlas);
  }
}

// Checks that there is a sound for each event that the game can play. Where the mapping has HasPathPostfix,
// the game appends the end of the path.
TEST_F(ContentTest, HasASoundForEveryEvent) {
  const Speaker speaker;  // sound files can't be read without it
  std::set<std::string> events;
  const auto load = [&](const std::string& group) { events.merge(EventsOf(group)); };
  for (const char* group :
       {"master", "music_menu", "buttons", "stickers", "ingameevent", "heroreaction", "music_videotutorial",
        "meta_chests", "music_matchresult", "matchresultplayerreaction", "weapons", "perks"}) {
    load(std::string("sounds_") + group);
  }
  std::set<std::string> asked{"Match/Good"};
  for (const LevelDef& level : _defs.LevelDefs) {
    load("sounds_music_scenes_" + std::to_string(level.Id));
    asked.insert("Music/Arena_" + std::to_string(level.Id));
  }
  for (const EnemyViewDef& enemy : _defs.EnemyViewDefs) {
    for (const String& group : enemy.SoundResourceId) load(group);
    asked.insert({"Zombies/" + enemy.AttackSound, "Zombies/" + enemy.DeathSound});
  }
  for (const WeaponDef& weapon : _defs.WeaponDefs) asked.insert("Weapons/" + weapon.Name + "_Attack");
  for (const DropDef& drop : _defs.DropDefs) asked.insert("Pickups/" + drop.Info->PickSound);
  const auto askIf = [&](const char* folder, const String& name) {
    if (!name.empty()) asked.insert(folder + name);
  };
  for (const StatusEffectDef& effect : _defs.StatusEffectDefs) {
    askIf("Effects/", effect.ActivateSound);
    askIf("Effects/", effect.DeactivateSound);
    askIf("EffectLoops/", effect.OnPlayerSound);
    askIf("Heroes/", effect.AvatarSound);
  }
  for (const TrapDef& trap : _defs.TrapDefs) {
    askIf("SkillsOn/", trap.ActivateSound);
    askIf("SkillsOff/", trap.DeactivateSound);
  }
  asked.insert({"SkillsOn/Wall", "SkillsOff/Wall", "SkillsOn/Magnet"});
  for (const char* place : {"1", "2", "3", "4"}) {
    asked.insert({std::string("Music/Result_") + place, std::string("Reactions/") + place});
  }
  for (const std::string chest : {"Simple", "Gold", "Black"}) {
    for (const char* step : {"Appear", "Idle", "Open", "Loot", "Final"}) {
      asked.insert("Chests/" + chest + "/" + chest + "Chest_" + step);
    }
  }
  for (const std::string& path : asked) EXPECT_TRUE(events.contains("event:/" + path)) << path;

  const auto map = nlohmann::json::parse(Find<TextAsset>("sounds_audioeventmapperconfig")->Text);
  for (const auto& entry : map.at("Events")) {
    const auto path = entry.at("AudioEventId").get<std::string>();
    const auto known = events.lower_bound(path);
    const bool isTold = entry.at("HasPathPostfix").get<bool>();
    EXPECT_TRUE(known != events.end() && (isTold ? known->starts_with(path) : *known == path)) << path;
  }
}

}  // namespace
}  // namespace kelpo
