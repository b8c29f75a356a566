#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "engine/assets/BundleDownload.h"
#include "engine/assets/EngineAssets.h"
#include "engine/assets/TextAsset.h"
#include "engine/device/Machine.h"
#include "engine/device/Settings.h"
#include "machine/Files.h"
#include "machine/fixtures/BytesOf.h"
#include "machine/fixtures/FailingDisk.h"
#include "machine/fixtures/TempFolder.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

// Answers at once, and counts the requests.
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
    const auto file = MakeZip({{"long.txt", BytesOf(std::string(10'000, 'a'))}}, ZipPacking::Compressed);
    Http.Next.Body.assign(reinterpret_cast<const char*>(file.data()), file.size());
    Id = Id128::Of(file);
  }

  std::shared_ptr<Bundle> Load(bool isKept = true, bool isKeptUnpacked = false) {
    BundleDownload download(Library, Http, Cache, {{.Url = "http://a/b"}, Id, isKept, isKeptUnpacked});
    while (!download.IsDone()) std::this_thread::yield();
    HadNetworkError = download.IsNetworkError();
    return download.Result();
  }

  TempFolder Folder;
  DownloadCache Cache{Folder.Path() / "bundles"};
  AssetLibrary Library{EngineAssetTypes()};
  Server Http;
  Id128 Id;
  bool HadNetworkError = false;
};

TEST_F(BundleDownloadTest, DownloadsEachContentOnce) {
  EXPECT_EQ(Load()->Load<TextAsset>("long")->Text.size(), 10'000u);
  EXPECT_EQ(Load()->Load<TextAsset>("long")->Text.size(), 10'000u);
  EXPECT_EQ(Http.Requests, 1);
  EXPECT_LT(std::filesystem::file_size(*Cache.Find(Id)), 1000u);

  Load(false);
  EXPECT_EQ(Http.Requests, 2);
  const auto letter = Folder.Path() / "bundles" / (Id.ToString() + ".txt");  // a file of the player's own
  WriteFile(letter, "Dear Ada");
  EXPECT_TRUE(Cache.Clear());
  EXPECT_EQ(ReadText(letter), "Dear Ada");
  Load(true, true);
  EXPECT_EQ(Http.Requests, 3);
  EXPECT_GT(std::filesystem::file_size(*Cache.Find(Id)), 10'000u);
}

TEST_F(BundleDownloadTest, ReplacesBrokenCachedFiles) {
  WriteFile(Folder.Path() / "bundles" / (Id.ToString() + ".bundle"), "half of a bun");
  EXPECT_NE(Load(), nullptr);
  EXPECT_EQ(Http.Requests, 1);
  Load();
  EXPECT_EQ(Http.Requests, 1);
}

TEST_F(BundleDownloadTest, RemovesBundlesThatNobodyHasUsedForAMonth) {
  const auto store = [&](const char* name, int days) {
    const auto file = Folder.Path() / "bundles" / name;
    WriteFile(file, "a bundle");
    last_write_time(file, std::filesystem::file_time_type::clock::now() - std::chrono::days(days));
    return file;
  };
  const auto recent = store("00000000000000000000000000000001.bundle", 29);
  const auto old = store("00000000000000000000000000000002.bundle", 31);
  const auto oldButUsed = store("00000000000000000000000000000003.bundle", 31);
  const auto letter = store("letter.txt", 31);  // a file of the player's own
  Cache.Find(Id128{0, 3});
  Load();
  EXPECT_TRUE(exists(recent));
  EXPECT_FALSE(exists(old));
  EXPECT_TRUE(exists(oldButUsed));
  EXPECT_TRUE(exists(letter));
}

TEST_F(BundleDownloadTest, RejectsContentWithAnotherHash) {
  const auto other = MakeZip({{"long.txt", {}}}, ZipPacking::Compressed);
  Http.Next.Body.assign(reinterpret_cast<const char*>(other.data()), other.size());
  EXPECT_THROW(Load(), std::runtime_error);
  EXPECT_FALSE(HadNetworkError);
  EXPECT_FALSE(Cache.Find(Id));

  Http.Next.Error = "The line is dead.";
  EXPECT_THROW(Load(), std::runtime_error);
  EXPECT_TRUE(HadNetworkError);
}

// Lets each operation on the disk fail in turn, while a game starts twice, saves settings and loads a bundle.
TEST_F(BundleDownloadTest, LosesNothingWhenTheDiskFails) {
  for (const bool isKeptUnpacked : {false, true}) {
    FailEachOperation([&](DiskFailure failure, int n) {
      const TempFolder folder;
      Cache = DownloadCache(folder.Path() / "bundles");
      std::string login;
      int saved = 0;
      bool hasFailed = false;
      {
        const FailingDisk disk(folder.Path(), failure, n);
        for (int start = 1; start <= 2; ++start) {
          try {
            const Machine device("test", folder.Path() / "data");
            login = device.DeviceId();
            const TestLog log;
            FileSettings(device.DataFolder() / "settings.json").Set("Starts", start);
            if (log.Complaints().empty()) saved = start;
          } catch (const std::exception&) {  // the game doesn't start
          }
          Load(true, isKeptUnpacked);
        }
        hasFailed = disk.HasFailed();
      }
      const Machine device("test", folder.Path() / "data");
      EXPECT_TRUE(login.empty() || device.DeviceId() == login);
      EXPECT_GE(FileSettings(device.DataFolder() / "settings.json").FindInt("Starts").value_or(0), saved);
      EXPECT_EQ(Load(true, isKeptUnpacked)->Load<TextAsset>("long")->Text.size(), 10'000u);
      return hasFailed;
    });
  }
}

TEST(Id128, ParsesDigitsAndGuids) {
  const auto id = Id128::Parse("00000000000000ff0123456789abcdef");
  EXPECT_EQ(id, (Id128{0xff, 0x0123456789abcdef}));
  EXPECT_EQ(id, Id128::Parse("{00000000-0000-00FF-0123-456789ABCDEF}"));
  EXPECT_EQ(id->ToString(), "00000000000000ff0123456789abcdef");
  for (const char* text : {"", "../../../etc/passwd", "00000000000000ff0123456789abcdeg"})
    EXPECT_FALSE(Id128::Parse(text));
  EXPECT_EQ(Id128::Of("abc").ToString(), "ba7816bf8f01cfea414140de5dae2223");
}

}  // namespace
}  // namespace kelpo
