#include <gmock/gmock.h>

#include <fstream>

#include "definitions/DefinitionsDto.h"
#include "definitions/DefinitionsFolder.h"

namespace kelpo {
namespace {

TEST(DefinitionsFolder, ReportsUnknownFiles) {
  const std::filesystem::path folder = testing::TempDir() + "misspelt-definitions";
  std::filesystem::create_directories(folder);
  std::ofstream(folder / "WeponDefs.json") << "[]";
  EXPECT_THAT([&] { ReadDefinitionsFolder(folder); },
              testing::ThrowsMessage<std::exception>(testing::HasSubstr("WeponDefs.json")));
  std::filesystem::remove_all(folder);
}

TEST(DefinitionsFolder, IgnoresCopiesThatEditorsKeep) {
  const std::filesystem::path folder = testing::TempDir() + "edited-definitions";
  std::filesystem::copy("content/definitions", folder, std::filesystem::copy_options::recursive);
  for (const char* copy : {"LevelDefs/1-Garden.json~", "LevelDefs/.1-Garden.json.swp",
                           "LevelDefs/.#1-Garden.json", "WeaponDefs.json.bak"}) {
    std::filesystem::copy(folder / "LevelDefs/1-Garden.json", folder / copy);
  }
  EXPECT_EQ(ReadDefinitionsFolder(folder), ReadDefinitionsFolder("content/definitions"));
  std::filesystem::remove_all(folder);
}

}  // namespace
}  // namespace kelpo
