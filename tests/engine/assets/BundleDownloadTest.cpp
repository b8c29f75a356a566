#include <gtest/gtest.h>

#include <thread>

#include "engine/TempFolder.h"
#include "engine/assets/BundleDownload.h"
#include "engine/assets/EngineAssets.h"
#include "engine/assets/TextAsset.h"
#include "engine/machine/Files.h"

namespace kelpo {
namespace {

// Answers at once, and counts.
class Server final : public IHttpClient {
 public:
  struct Answer final : HttpExchange {
    bool IsDone() override { return true; }
  };

  std::shared_ptr<HttpExchange> Send(const HttpRequest&) override {
    ++Requests;
    return std::make_shared<Answer>(Next);
  }

  Answer Next;
  int Requests = 0;
};

class BundleDownloadTest : public testing::Test {
 protected:
  BundleDownloadTest() {
    const std::string text(10'000, 'a');
    const auto bytes = std::as_bytes(std::span(text));
    const auto file = MakeZip({{"long.txt", {bytes.begin(), bytes.end()}}}, ZipPacking::Compressed);
    Http.Next.Body.assign(reinterpret_cast<const char*>(file.data()), file.size());
  }

  std::shared_ptr<Bundle> Load(std::optional<Id128> id, bool isKeptUnpacked = false) {
    BundleDownload download(Library, Http, Cache, {{.Url = "http://a/b"}, id, isKeptUnpacked});
    while (!download.IsDone()) std::this_thread::yield();
    WasRefused = download.IsHttpError();
    return download.Result();
  }

  TempFolder Folder;
  DownloadCache Cache{Folder.Path() / "bundles"};
  AssetLibrary Library{EngineAssetTypes()};
  Server Http;
  Id128 Id = Id128::Of("content");
  bool WasRefused = false;
};

TEST_F(BundleDownloadTest, DownloadsEachContentOnce) {
  EXPECT_EQ(Load(Id)->Load<TextAsset>("long")->Text.size(), 10'000u);
  EXPECT_EQ(Load(Id)->Load<TextAsset>("long")->Text.size(), 10'000u);
  EXPECT_EQ(Http.Requests, 1);
  EXPECT_LT(std::filesystem::file_size(*Cache.Find(Id)), 1000u);

  Load(std::nullopt);
  EXPECT_EQ(Http.Requests, 2);
  EXPECT_TRUE(Cache.Clear());
  Load(Id, true);
  EXPECT_EQ(Http.Requests, 3);
  EXPECT_GT(std::filesystem::file_size(*Cache.Find(Id)), 10'000u);
}

TEST_F(BundleDownloadTest, MendsItsCache) {
  WriteFile(Folder.Path() / "bundles" / (Id.ToString() + ".bundle"), "half of a bun");
  EXPECT_NE(Load(Id), nullptr);
  EXPECT_EQ(Http.Requests, 1);
  Load(Id);
  EXPECT_EQ(Http.Requests, 1);
}

TEST_F(BundleDownloadTest, KeepsNothingThatIsBroken) {
  Http.Next.Body.resize(20);
  EXPECT_THROW(Load(Id), std::runtime_error);
  EXPECT_FALSE(WasRefused);
  EXPECT_FALSE(Cache.Find(Id));

  Http.Next.Status = 404;
  Http.Next.Error = "Not there.";
  EXPECT_THROW(Load(Id), std::runtime_error);
  EXPECT_TRUE(WasRefused);
}

TEST(Id128, ReadsDigitsAndGuids) {
  const auto id = Id128::Parse("00000000000000ff0123456789abcdef");
  EXPECT_EQ(id, (Id128{0xff, 0x0123456789abcdef}));
  EXPECT_EQ(id, Id128::Parse("{00000000-0000-00FF-0123-456789ABCDEF}"));
  EXPECT_EQ(id->ToString(), "00000000000000ff0123456789abcdef");
  for (const char* text : {"", "../../../etc/passwd", "00000000000000ff0123456789abcdeg"})
    EXPECT_FALSE(Id128::Parse(text));
}

}  // namespace
}  // namespace kelpo
