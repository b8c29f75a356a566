#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "catalogue/ResourceCatalogue.h"
#include "machine/Files.h"
#include "machine/fixtures/BytesOf.h"
#include "machine/fixtures/TempFolder.h"
#include "resources/PackResources.h"

namespace kelpo {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;

ZipItem Item(const char* name, std::string_view text = "{}") { return {name, BytesOf(text)}; }

TEST(PackResources, SortsAssetsIntoBundlesWithDependencies) {
  const TempFolder folder;
  PackResources({Item("rigs_hero_base.png"), Item("rigs_hero_base.atlas.json"),
                 Item("rigs_hero_base_front.json"), Item("sounds_music_scenes_7.group/a.txt"),
                 Item("screen.template.json", R"({"Children": [{"Sprite": "rigs_hero_base/head"}]})")},
                folder.Path());
  const auto files = CatalogueFiles::Read(ReadBytes(folder.Path() / "data.zip"));
  std::string list;
  for (const LogicalFile& file : files.LogicalFiles) {
    list += file.ResourceId + " " + file.AssetName + " " + files.PhysicalFiles[file.FileId - 1].Url + "\n";
  }
  EXPECT_EQ(list,
            "screen screen.template.json base\n"
            "rigs_hero_base rigs_hero_base.atlas.json heroes\n"
            "rigs_hero_base_front rigs_hero_base_front.json heroes\n"
            "sounds_music_scenes_7 sounds_music_scenes_7.group scenes_7\n");
  EXPECT_THAT(files.PhysicalFiles[0].Dependencies, ElementsAre(2));

  const auto packCircle = [&] {
    PackResources({Item("a.json", R"(["rigs_hero_b"])"), Item("rigs_hero_b.json", R"(["a"])")},
                  folder.Path());
  };
  EXPECT_THAT(packCircle,
              ThrowsMessage<std::runtime_error>(HasSubstr("base needs heroes\nheroes needs base")));
}

TEST(PackResources, RefusesTwoSpritesOfTheSameName) {
  const TempFolder folder;
  const auto pack = [&] {
    PackResources({Item("guns.atlas.json", R"({"sprites": {"pistol": {}, "pistol": {}}})")}, folder.Path());
  };
  EXPECT_THAT(pack,
              ThrowsMessage<std::runtime_error>(HasSubstr("\"guns.atlas.json\" is broken: \"pistol\"")));
}

TEST(PackResources, AddsDependencies) {
  std::string names;
  for (const ZipItem& file : WithDependencies(
           {Item("box.json", R"({"Like": "button"})")},
           {Item("button.json", R"({"Sprite": "panel/round"})"), Item("panel.png"), Item("other.png")}))
    names += file.Name + " ";
  EXPECT_EQ(names, "box.json button.json panel.png ");
}

}  // namespace
}  // namespace kelpo
