#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "catalogue/ResourceCatalogue.h"
#include "machine/Zip.h"
#include "machine/fixtures/BytesOf.h"
#include "protocol/Json.h"

namespace kelpo {
namespace {

using testing::HasSubstr;
using testing::ThrowsMessage;

constexpr const char* Hash = "00000000000000000000000000000001";

PhysicalFile File(std::int64_t id, std::vector<std::int64_t> needs = {}, const char* locale = "default",
                  const char* platform = "android") {
  return {id, "file" + std::to_string(id), platform, locale, Hash, "1", 10, std::move(needs)};
}

ResourceCatalogue Make(const CatalogueFiles& files, const char* language = "German") {
  ResourceCatalogue catalogue(MachineKind::Android, language);
  catalogue.Initialize(files);
  return catalogue;
}

TEST(ResourceCatalogue, FindsTheVariantForTheDevice) {
  const CatalogueFiles files{
      {File(1), File(1, {}, "german"), File(2), File(3, {}, "default", "ios"), File(3, {}, "english")}, {}};
  EXPECT_EQ(Make(files).FindFile(1)->Locale, "german");
  EXPECT_EQ(Make(files, "French").FindFile(1)->Locale, "default");
  EXPECT_EQ(Make(files, "Unknown").FindFile(1)->Locale, "default");
  EXPECT_EQ(Make(files).FindFile(2)->Locale, "default");
  EXPECT_EQ(Make(files).FindFile(3), nullptr);
}

TEST(ResourceCatalogue, ListsDependenciesFirst) {
  const auto catalogue = Make({{File(1, {2, 3}), File(2, {4}), File(3, {2, 5}), File(4), File(5, {5})}, {}});
  const auto idsOf = [&](std::int64_t file) {
    std::string ids;
    for (const auto& level : catalogue.LevelsOf(file)) {
      for (const PhysicalFile& it : level) ids += std::to_string(it.FileId);
      ids += " ";
    }
    return ids;
  };
  EXPECT_EQ(idsOf(4), "4 ");
  EXPECT_EQ(idsOf(2), "4 2 ");
  EXPECT_THROW(idsOf(5), std::runtime_error);
  EXPECT_THROW(idsOf(1), std::runtime_error);
}

TEST(ResourceCatalogue, RejectsInconsistentFiles) {
  PhysicalFile outside = File(1), unsized = File(1), unnamed = File(1);
  outside.Url = "../../etc/passwd";
  unsized.Size = 0;
  unnamed.Hash = "none";
  const std::pair<CatalogueFiles, const char*> cases[] = {
      {{{File(1, {}, "german")}, {}}, "doesn't have default locale"},
      {{{File(1, {1}), File(1, {2}, "german"), File(2)}, {}}, "different depends"},
      {{{File(1), File(1)}, {}}, "twice"},
      {{{File(1, {9})}, {}}, "which is missing"},
      {{{File(1)}, {{"a", "a.txt", 1}, {"a", "b.txt", 1}}}, "twice"},
      {{{outside}, {}}, "leads out"},
      {{{unsized}, {}}, "no hash or size"},
      {{{unnamed}, {}}, "no hash or size"},
  };
  ResourceCatalogue catalogue = Make({{File(7)}, {}});
  for (const auto& [files, reason] : cases) {
    const auto initialize = [&catalogue, &bad = files] { catalogue.Initialize(bad); };
    EXPECT_THAT(initialize, ThrowsMessage<std::runtime_error>(HasSubstr(reason)));
  }
  EXPECT_NE(catalogue.FindFile(7), nullptr);
}

TEST(CatalogueFiles, LimitTheirUnpackedSize) {
  const std::string half(CatalogueFiles::MaxSize / 2 + 1, ' ');
  const auto read = [&] {
    CatalogueFiles::Read(MakeZip({{"a", BytesOf(half)}, {"b", BytesOf(half)}}, ZipPacking::Compressed));
  };
  EXPECT_THAT(read, ThrowsMessage<std::runtime_error>(HasSubstr("too large")));
}

}  // namespace
}  // namespace kelpo
