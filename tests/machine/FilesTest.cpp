#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdlib>
#include <ctime>

#include "machine/Files.h"
#include "machine/Zip.h"
#include "machine/fixtures/BytesOf.h"
#include "machine/fixtures/TempFolder.h"

namespace kelpo {
namespace {

TEST(Files, ReadsWrittenFilesAndNamesMissingOnes) {
  const TempFolder folder;
  const auto path = folder.Path() / "new" / "settings.json";

  WriteFile(path, "first");
  WriteFile(path, "second");
  EXPECT_EQ(ReadText(path), "second");
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(path.parent_path()), {}), 1);

  try {
    ReadBytes(folder.Path() / "missing.png");
    FAIL();
  } catch (const std::runtime_error& error) {
    EXPECT_NE(std::string(error.what()).find("missing.png"), std::string::npos);
  }
  EXPECT_THROW(ReadText(folder.Path()), std::runtime_error);
}

TEST(Files, CantBeNamedOutsideTheirFolder) {
  EXPECT_EQ(ResolveInside("in", "a/../b.txt"), "in/b.txt");
  for (const char* name : {"", "../evil", "/evil", "a/../../evil", "..\\evil", "a/.."})
    EXPECT_THROW(ResolveInside("in", name), std::runtime_error) << name;
}

TEST(Zip, UnpacksWhatWasPacked) {
  const std::string longText(100'000, 'a');
  for (const ZipPacking packing : {ZipPacking::Stored, ZipPacking::Compressed}) {
    const ZipReader zip(
        MakeZip({{"a.txt", BytesOf("one")}, {"b/ö.txt", BytesOf(longText)}, {"c", {}}}, packing), "z");

    ASSERT_EQ(zip.Entries().size(), 3u);
    EXPECT_EQ(zip.Entries()[1].Name, "b/ö.txt");
    EXPECT_EQ(zip.Read("a.txt"), BytesOf("one"));
    EXPECT_EQ(zip.Read("b/ö.txt"), BytesOf(longText));
    EXPECT_EQ(zip.Read("c"), BytesOf(""));
    EXPECT_THROW(zip.Read("d"), std::runtime_error);
  }
}

// Otherwise, players would load everything again whenever the same files are packed again.
TEST(Zip, DoesNotContainTheTimeOfPacking) {
  const std::vector<std::byte> year1980{std::byte{0}, std::byte{0}, std::byte{0x21}, std::byte{0}};
  for (const char* zone : {"EST5", "NZST-12", "UTC0"}) {
    setenv("TZ", zone, 1);
    tzset();
    const std::vector<std::byte> zip = MakeZip({{"a", {}}}, ZipPacking::Stored);
    EXPECT_TRUE(std::equal(year1980.begin(), year1980.end(), zip.begin() + 10)) << zone;
  }
}

TEST(Zip, RejectsBrokenArchives) {
  const std::vector<std::byte> good = MakeZip({{"a", BytesOf("some content")}}, ZipPacking::Stored);
  EXPECT_THROW(ZipReader({good.begin(), good.end() - 9}, "cut"), std::runtime_error);
  EXPECT_THROW(ZipReader({}, "empty"), std::runtime_error);

  std::vector<std::byte> changed = good;
  changed[34] ^= std::byte{1};  // within the content
  EXPECT_THROW(ZipReader(changed, "changed").Read("a"), std::runtime_error);

  // An entry that claims an impossible size must not make the reader allocate so much memory.
  std::vector<std::byte> boasting = good;
  const std::size_t directory = good.size() - 22 - 46 - 1;
  for (const std::size_t size : {std::size_t{22}, directory + 24}) boasting[size + 3] = std::byte{0x7f};
  EXPECT_THROW(ZipReader(boasting, "boasting"), std::runtime_error);
}

}  // namespace
}  // namespace kelpo
