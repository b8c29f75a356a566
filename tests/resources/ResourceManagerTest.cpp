#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sys/resource.h>

#include <csignal>

#include "engine/assets/EngineAssets.h"
#include "engine/assets/PackFolder.h"
#include "engine/assets/TextAsset.h"
#include "foundation/CoroutineManagerBase.h"
#include "machine/Files.h"
#include "machine/Zip.h"
#include "machine/fixtures/TempFolder.h"
#include "resources/PackResources.h"
#include "resources/ResourceManager.h"
#include "resources/Sprites.h"
#include "resources/fixtures/ResourceHost.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::SizeIs;

constexpr const char* Base = "master/standalonelinux/base.default";
constexpr const char* Garden = "master/standalonelinux/scenes_1.default";

// A client, and a server with two bundles: "scenes_1", and "base", which the first one needs.
class ResourceManagerTest : public testing::Test {
 protected:
  ResourceManagerTest() {
    Write("atlases_icons.txt", "icons");
    Write("atlases_scenes_1_plan.json", R"({"Icons": "atlases_icons/tree"})");
    Write("texts_scenes_1_story.txt", "Once");
    Publish();
    Start();
  }

  void Write(const std::string& name, std::string_view text) {
    WriteFile(Folder.Path() / "files" / name, text);
  }
  void Publish() { PackResources(ReadFolder(Folder.Path() / "files"), Folder.Path() / "server" / "master"); }

  // Like a new start of the program: only the files on the disk are kept.
  void Start() {
    Resources.reset();
    Resources.emplace(Config, Library, Http, Device, Routines);
  }

  // The result of a load: "yes", "no" or, if there is none for some seconds, nothing.
  template <typename Begin>
  std::string Wait(Begin begin) {
    std::string result;
    const auto notifier = Resources->GetNotifier(Owner);
    notifier->OnSuccess([&] { result = "yes"; }).OnFail([&] { result = "no"; });
    begin(notifier);
    for (int i = 0; i < 5000 && result.empty(); ++i) Frame();
    notifier->Dispose();
    return result;
  }
  void Frame(float seconds = 0.001f) {
    Routines.Update(seconds);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  std::string Initialize() {
    return Wait([&](const auto& notifier) { Resources->Initialize("master", notifier); });
  }
  std::string Load(const std::string& id) {
    return Wait([&](const auto& notifier) { Resources->LoadAsync(id, notifier); });
  }

  std::vector<std::string> Errors() {
    std::vector<std::string> errors;
    for (const std::string& line : Log.Lines()) {
      if (line.starts_with("Error")) errors.push_back(line);
    }
    return errors;
  }

  TempFolder Folder;
  ResourceHost Host{Folder.Path() / "server"};
  AssetLibrary Library{EngineAssetTypes()};
  HttpClient Http;
  Machine Device{"test", Folder.Path() / "client"};
  CoroutineManagerBase Routines;
  CompositeDisposable Owner;
  ResourcesSystemConfig Config{.BaseUrl = Host.Url()};
  std::optional<ResourceManager> Resources;
  TestLog Log;
};

TEST_F(ResourceManagerTest, DownloadsBundlesAndDependenciesOnce) {
  EXPECT_EQ(Load("texts_scenes_1_story"), "no");  // without a catalogue
  EXPECT_THAT(Errors(), ElementsAre(HasSubstr("Unable to resolve resource: texts_scenes_1_story")));
  ASSERT_EQ(Initialize(), "yes");
  EXPECT_EQ(Load("texts_scenes_1_story"), "yes");
  EXPECT_THAT(Host.TakeRequests(), ElementsAre("master/data.zip", Base, Garden));
  EXPECT_EQ(Resources->GetFromCacheOrFail<TextAsset>("texts_scenes_1_story")->Text, "Once");
  EXPECT_THROW(Resources->GetFromCacheOrFail<TextGroupAsset>("texts_scenes_1_story"), std::runtime_error);
  EXPECT_THROW(Resources->GetFromCacheOrFail<TextAsset>("atlases_icons"), std::runtime_error);

  Start();
  ASSERT_EQ(Initialize(), "yes");
  EXPECT_EQ(Load("texts_scenes_1_story"), "yes");
  EXPECT_THAT(Host.TakeRequests(), ElementsAre("master/data.zip"));
  EXPECT_THAT(Errors(), SizeIs(1));
}

TEST_F(ResourceManagerTest, DisposablesHoldAssets) {
  ASSERT_EQ(Initialize(), "yes");
  std::string said;
  const auto say = [&](const std::shared_ptr<TextAsset>& asset) { said += asset->Text; };
  Disposable held = Resources->Load<TextAsset>("atlases_icons", say);
  {
    const Disposable givenUp = Resources->Load<TextAsset>("atlases_icons", say);
  }
  while (said.empty()) Frame();
  EXPECT_EQ(said, "icons");
  const Disposable all = Resources->Load({"atlases_icons", "texts_scenes_1_story"}, [&] { said += "+"; });
  while (said.size() == 5) Frame();
  EXPECT_EQ(said, "icons+");
  {
    const Disposable wrong = Resources->Load<TextGroupAsset>("atlases_icons", nullptr, [&] { said += "!"; });
  }
  EXPECT_EQ(said, "icons+!");
}

// Two screens load the same asset at the same time, and one of them closes.
TEST_F(ResourceManagerTest, KeepsAnAssetForTheOtherCaller) {
  Config.UnusedBundleLifeTime = 30;
  Start();
  ASSERT_EQ(Initialize(), "yes");
  int loaded = 0;
  const auto count = [&](const std::shared_ptr<TextAsset>&) { ++loaded; };
  const Disposable first = Resources->Load<TextAsset>("atlases_icons", count);
  {
    const Disposable second = Resources->Load<TextAsset>("atlases_icons", count);
    while (loaded < 2) Frame();
  }
  for (int i = 0; i < 200; ++i) Frame(1);
  EXPECT_TRUE(Resources->IsCached("atlases_icons"));
}

// Each problem is logged as one error that names it, and the next start works.
TEST_F(ResourceManagerTest, ToleratesABrokenServer) {
  struct Case {
    const char* Name;
    const char* File;
    ResourceHost::AnswerFilter Filter;
    std::size_t Requests;  // of that file
    const char* Error;
  };
  const auto cut = [](const std::string&, const std::string& answer) {
    return answer.substr(0, answer.size() - 20);
  };
  const auto refuse = [](const std::string&, const std::string&) {
    return "HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\nConnection: close\r\n\r\n";
  };
  const auto damage = [](const std::string&, std::string answer) {
    answer[answer.size() - 100] ^= 1;
    return answer;
  };
  const auto swap = [this](const std::string&, const std::string&) {
    const std::string other = ReadText(Folder.Path() / "server" / Base);
    return "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(other.size()) + "\r\n\r\n" + other;
  };
  const auto drop = [](const std::string&, const std::string&) { return std::string(); };
  const auto flood = [](const std::string&, const std::string&) {
    return "HTTP/1.1 200 OK\r\n\r\n" + std::string(1 << 20, 'a');
  };
  const Case cases[] = {
      {"lost bundle", Garden, drop, 6, "reply"},
      {"cut bundle", Garden, cut, 6, "bytes"},
      {"no bundle", Garden, refuse, 1, "404"},
      {"damaged bundle", Garden, damage, 1, "doesn't match its hash"},
      {"swapped bundle", Garden, swap, 1, "doesn't match its hash"},
      {"endless bundle", Garden, flood, 1, "larger"},
      {"lost catalogue", "master/data.zip", drop, 5, "reply"},
      {"no catalogue", "master/data.zip", refuse, 5, "404"},
      {"damaged catalogue", "master/data.zip", damage, 5, "data facade"},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(each.Name);
    Log = TestLog();
    Host.TakeRequests();
    Host.SetAnswerFilter([&](const std::string& path, const std::string& answer) {
      return path == each.File ? each.Filter(path, answer) : answer;
    });
    const bool hasCatalogue = Initialize() == "yes";
    EXPECT_EQ(hasCatalogue, each.File == Garden);
    if (hasCatalogue) {
      EXPECT_EQ(Wait([&](const auto& notifier) {
                  Resources->PreloadAsync({"texts_scenes_1_story", "atlases_scenes_1_plan"}, notifier);
                }),
                "no");
    }
    EXPECT_EQ(std::ranges::count(Host.TakeRequests(), each.File), each.Requests);
    ASSERT_THAT(Errors(), SizeIs(1));
    EXPECT_THAT(Errors().front(), HasSubstr(each.Error));

    Host.SetAnswerFilter(nullptr);
    Start();
    EXPECT_EQ(Initialize(), "yes");
    EXPECT_EQ(Load("texts_scenes_1_story"), "yes");
    EXPECT_THAT(Errors(), SizeIs(1));
    Start();
    EXPECT_TRUE(Resources->Reset(true));
  }
}

// Limits the size of files, which has the same effect as a full disk.
TEST_F(ResourceManagerTest, WorksWhenTheDiskIsFull) {
  std::signal(SIGXFSZ, SIG_IGN);
  rlimit before;
  getrlimit(RLIMIT_FSIZE, &before);
  const rlimit full{10, before.rlim_max};
  setrlimit(RLIMIT_FSIZE, &full);
  EXPECT_EQ(Initialize(), "yes");
  EXPECT_EQ(Load("atlases_icons"), "yes");
  setrlimit(RLIMIT_FSIZE, &before);
  EXPECT_THAT(Log.Lines(), Contains(HasSubstr("can't be saved")));

  Start();
  EXPECT_EQ(Initialize(), "yes");
  EXPECT_EQ(Load("atlases_icons"), "yes");
  EXPECT_THAT(Host.TakeRequests(), Contains(Base).Times(2));
}

TEST_F(ResourceManagerTest, UsesANewCatalogueAfterReset) {
  ASSERT_EQ(Initialize(), "yes");
  ASSERT_EQ(Load("texts_scenes_1_story"), "yes");
  Write("texts_scenes_1_story.txt", "Once more");
  Write("texts_scenes_1_end.txt", "End");
  Publish();
  EXPECT_EQ(Load("texts_scenes_1_end"), "no");

  EXPECT_TRUE(Resources->Reset(false));
  Host.TakeRequests();
  ASSERT_EQ(Initialize(), "yes");
  EXPECT_THAT(ReadText(Folder.Path() / "client/resources/logical_files.json"), HasSubstr("scenes_1_end"));
  EXPECT_EQ(Load("texts_scenes_1_end"), "yes");
  EXPECT_EQ(Load("texts_scenes_1_story"), "yes");
  EXPECT_EQ(Resources->GetFromCacheOrFail<TextAsset>("texts_scenes_1_story")->Text, "Once more");
  EXPECT_THAT(Host.TakeRequests(), ElementsAre("master/data.zip", Garden));
}

TEST_F(ResourceManagerTest, NeverWritesFilesNamedByTheServer) {
  const auto letter = Folder.Path() / "client/resources/letter.txt";
  WriteFile(letter, "Dear Ada");
  const auto archive = Folder.Path() / "server/master/data.zip";
  const ZipReader honest(ReadBytes(archive), "data.zip");
  std::vector<ZipItem> items{{"letter.txt", {}}, {"another.txt", {}}};
  for (const ZipEntry& entry : honest.Entries()) items.push_back({entry.Name, honest.Read(entry.Name)});
  WriteFile(archive, MakeZip(items, ZipPacking::Compressed));

  EXPECT_EQ(Initialize(), "yes");
  EXPECT_EQ(ReadText(letter), "Dear Ada");
  EXPECT_FALSE(std::filesystem::exists(letter.parent_path() / "another.txt"));
  EXPECT_TRUE(std::filesystem::exists(letter.parent_path() / CatalogueFiles::Logical));
}

TEST(Sprites, AreFoundByIconNames) {
  const auto atlas = SpriteAtlas::Read(R"({"sprites": {"Kid": {"area": [0, 0, 8, 8]}}})",
                                       std::make_shared<Texture>(Image(8, 8)), "skins");
  EXPECT_EQ(GetSprite(FixSpriteName("Skins/Kid"), atlas)->Width, 8);
  EXPECT_THAT([&] { GetSprite("Pirate", atlas); }, testing::ThrowsMessage<std::runtime_error>(HasSubstr(
                                                       "Pirate. List of available sprites is below:\nKid")));
  EXPECT_THROW(GetSprite("Kid", nullptr), std::invalid_argument);
  EXPECT_THROW(FixSpriteName("Kid"), std::runtime_error);
}

// The time is that of the coroutine manager, counted in whole seconds.
TEST_F(ResourceManagerTest, ClosesBundlesSomeTimeAfterTheirLastUse) {
  Config.UnusedBundleLifeTime = 30;
  Config.CleanUpDelay = 10;
  Start();
  ASSERT_EQ(Initialize(), "yes");
  ASSERT_EQ(Load("texts_scenes_1_story"), "yes");
  const auto pass = [this](int seconds) {
    for (int i = 0; i < seconds; ++i) Frame(1);
  };
  pass(100);
  EXPECT_TRUE(Resources->IsCached("texts_scenes_1_story"));

  Resources->Unload("texts_scenes_1_story");
  Resources->Unload("texts_scenes_1_story");  // one Unload too many
  pass(50);
  EXPECT_EQ(Load("texts_scenes_1_story"), "yes");  // used again just in time
  pass(50);
  EXPECT_TRUE(Resources->IsCached("texts_scenes_1_story"));

  Resources->Unload("texts_scenes_1_story");
  pass(55);
  EXPECT_TRUE(Resources->IsCached("texts_scenes_1_story"));
  pass(20);
  EXPECT_FALSE(Resources->IsCached("texts_scenes_1_story"));
  EXPECT_NE(Library.FindAsset(typeid(TextAsset), "atlases_icons"), Value());  // was needed until now
  pass(75);
  EXPECT_EQ(Library.FindAsset(typeid(TextAsset), "atlases_icons"), Value());
}

// A clean-up comes every 101 seconds and closes all bundles whose time is over.
TEST_F(ResourceManagerTest, BundlesInUseKeepNoOthersOpen) {
  Config.UnusedBundleLifeTime = 30;
  Write("texts_scenes_2_story.txt", "Twice");
  Publish();
  Start();
  ASSERT_EQ(Initialize(), "yes");
  for (const char* id : {"texts_scenes_1_story", "texts_scenes_2_story"}) {
    ASSERT_EQ(Load(id), "yes");
    Resources->Unload(id);
  }
  ASSERT_EQ(Load("texts_scenes_1_story"), "yes");
  for (int i = 0; i < 110; ++i) Frame(1);
  EXPECT_TRUE(Resources->IsCached("texts_scenes_1_story"));
  EXPECT_FALSE(Resources->IsCached("texts_scenes_2_story"));
}

// Two callers get the asset at the same moment, and the callback of the first one cancels the second.
TEST_F(ResourceManagerTest, HoldsNothingForCancelledRequests) {
  Config.UnusedBundleLifeTime = 1;
  Config.CleanUpDelay = 1;
  Start();
  ASSERT_EQ(Initialize(), "yes");
  Disposable other = Resources->Load<TextAsset>("atlases_icons", [](const auto&) { FAIL(); });
  bool isLoaded = false;
  const Disposable first = Resources->Load<TextAsset>("atlases_icons", [&](const auto&) {
    other.Dispose();
    isLoaded = true;
  });
  while (!isLoaded) Frame();
  first.Dispose();
  for (int i = 0; i < 10; ++i) Frame(1);
  EXPECT_FALSE(Resources->IsCached("atlases_icons"));
}

}  // namespace
}  // namespace kelpo
