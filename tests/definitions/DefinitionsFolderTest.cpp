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

}  // namespace
}  // namespace kelpo
