#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <future>
#include <thread>

#include "engine/EngineComponents.h"
#include "engine/assets/AssetLibrary.h"
#include "engine/assets/Bundle.h"
#include "engine/assets/EngineAssets.h"
#include "engine/assets/PackFolder.h"
#include "engine/assets/TextAsset.h"
#include "engine/picture/SpriteAtlas.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/skeleton/SkeletonData.h"
#include "engine/stage/ObjectTemplate.h"
#include "machine/Files.h"
#include "machine/fixtures/TempFolder.h"

namespace kelpo {
namespace {

struct Look {
  std::string Title;
  std::shared_ptr<const Sprite> Icon;
  std::shared_ptr<TextAsset> Story;
  void Members(auto&& member) { member("Title", Title), member("Icon", Icon), member("Story", Story); }
};

struct Pair {
  std::shared_ptr<Pair> Other;
  void Members(auto&& member) { member("Other", Other); }
};

class BundleTest : public testing::Test {
 protected:
  BundleTest() {
    AssetTypes types = EngineAssetTypes();
    types.AddRecord<Look>(".look.json");
    Library = std::make_unique<AssetLibrary>(std::move(types));
    Write("hero.png", Image(8, 4, {255, 0, 0, 255}).EncodePng());
    Write("hero.atlas.json", R"({"pixelsPerUnit": 4, "sprites": {"arm": {"area": [0, 0, 4, 2]}}})");
    Write("hero.skeleton.json",
          R"({"bones": [{"name": "body", "at": [8, 0]}], "slots": [{"name": "s", "bone": "body"}],
                                    "skins": {"default": {"s": {"arm": {}}}}})");
    Write("texts/story.txt", "Once");
    Write("steps.group/soft.bank/bank.json", "{}");
    Write("steps.group/hard.txt", "hard");
    Write("README", "not an asset");
  }

  void Write(const std::string& name, std::string_view text) { WriteFile(Folder.Path() / name, text); }
  void Write(const std::string& name, const std::vector<std::byte>& bytes) {
    WriteFile(Folder.Path() / name, bytes);
  }
  std::shared_ptr<Bundle> Open() { return Library->Open(PackFolder(Folder.Path()), "test"); }

  template <typename T>
  static T Wait(const std::shared_ptr<Loading<T>>& loading) {
    while (!loading->IsDone()) std::this_thread::yield();
    return loading->Result();
  }

  TempFolder Folder;
  std::unique_ptr<AssetLibrary> Library;
};

TEST_F(BundleTest, LoadsAssetsOfEveryType) {
  const auto bundle = Open();
  EXPECT_EQ(bundle->Assets().size(), 5u);
  EXPECT_EQ(bundle->Load<Texture>("hero")->Width(), 8);
  EXPECT_EQ(bundle->Load<SkeletonData>("hero")->Bones[0].At, Vector2(2, 0));
  EXPECT_EQ(bundle->Load<SpriteAtlas>("hero"), bundle->Load<SpriteAtlas>("hero.atlas.json"));
  EXPECT_EQ(bundle->Load<TextAsset>("texts/story")->Text, "Once");

  const auto steps = bundle->Load<TextGroupAsset>("steps");
  ASSERT_EQ(steps->TextAssets.size(), 2u);
  EXPECT_EQ(steps->TextAssets[0].Text, "hard");
  EXPECT_EQ(steps->TextAssets[1].Name, "soft");
  EXPECT_EQ(steps->TextAssets[1].Text.substr(0, 2), "PK");

  EXPECT_THROW(bundle->Load<TextAsset>("hero"), std::runtime_error);
  EXPECT_THROW(bundle->Load<Texture>("villain"), std::runtime_error);
}

TEST_F(BundleTest, AssetsReferToOtherBundles) {
  const auto pictures = Open();
  Write("look.look.json", R"({"Title": "Red", "Icon": "hero/arm", "Story": "texts/story"})");
  Write("texts/story.txt", "Another");
  std::filesystem::remove(Folder.Path() / "hero.atlas.json");
  const auto look = Open()->Load<Look>("look");

  EXPECT_EQ(look->Title, "Red");
  EXPECT_EQ(look->Icon->Width, 4);
  EXPECT_EQ(look->Story->Text, "Another");
}

TEST_F(BundleTest, LoadsAssetsInTheBackground) {
  Write("card.template.json", R"({"Name": "Card"})");
  WriteFile(Folder.Path() / "out" / "b.bundle", PackFolder(Folder.Path()));

  const auto bundle = Wait(Library->OpenAsync(Folder.Path() / "out" / "b.bundle"));
  const auto texture = Library->LoadAsync(bundle, "hero.png");
  const auto card = Library->LoadAsync(bundle, "card", &typeid(ObjectTemplate));
  EXPECT_EQ(Wait(texture).As<std::shared_ptr<Texture>>(), bundle->Load<Texture>("hero"));
  EXPECT_EQ(texture->Progress(), 1);
  EXPECT_EQ(Wait(card).As<std::shared_ptr<ObjectTemplate>>()->Object().Name(), "Card");
  EXPECT_THROW(Wait(Library->LoadAsync(bundle, "nothing")), std::runtime_error);
  EXPECT_THROW(Wait(Library->OpenAsync("nowhere")), std::runtime_error);
}

// Pictures take long to decode, so another thread loads those that a template names. The main thread could
// only wait.
TEST_F(BundleTest, PreparesTemplatesInTheBackground) {
  RegisterEngineComponents();
  std::vector<std::thread::id> painters;
  AssetTypes types = EngineAssetTypes();
  types.Add<Texture>(".own.png", [&](const AssetFile&) {
    painters.push_back(std::this_thread::get_id());
    return std::make_shared<Texture>(Image(4, 4));
  });
  Library = std::make_unique<AssetLibrary>(std::move(types));
  Write("sky.own.png", "");
  Write("base.template.json",
        R"({"Name": "Base", "Components": [{"Type": "SpriteRenderer", "Sprite": "sky"}]})");
  Write("card.template.json", R"({"Name": "Card", "Like": "base"})");
  Write("a.template.json", R"({"Name": "A", "Like": "b"})");
  Write("b.template.json", R"({"Name": "B", "Like": "a"})");
  const auto bundle = Open();
  const auto card = Wait(Library->LoadAsync(bundle, "card")).As<std::shared_ptr<ObjectTemplate>>();
  EXPECT_NE(card->Object().Get<SpriteRenderer>()->Sprite(), nullptr);
  ASSERT_EQ(painters.size(), 1u);
  EXPECT_NE(painters.front(), std::this_thread::get_id());
  EXPECT_THROW(Wait(Library->LoadAsync(bundle, "a")), std::runtime_error);
}

// The slow asset isn't finished before `allowed` is set. Meanwhile the main thread must get all others.
TEST_F(BundleTest, LoadsAssetsConcurrently) {
  struct Slow {};
  std::promise<void> begun, allowed;
  AssetTypes types = EngineAssetTypes();
  types.Add<Slow>(".slow", [&](const AssetFile& file) {
    begun.set_value();
    allowed.get_future().wait();
    file.Assets.Find<TextAsset>("texts/story");
    return std::make_shared<Slow>();
  });
  Library = std::make_unique<AssetLibrary>(std::move(types));
  Write("a.slow", "");
  const auto bundle = Open();
  const auto slow = Library->LoadAsync(bundle, "a");
  begun.get_future().wait();
  EXPECT_EQ(bundle->Load<Texture>("hero")->Width(), 8);
  EXPECT_FALSE(slow->IsDone());
  allowed.set_value();
  EXPECT_EQ(bundle->Load<Slow>("a"), Wait(slow).As<std::shared_ptr<Slow>>());
}

// Only the main thread may use a template's handles. Here another thread is the last owner of its bundle.
TEST_F(BundleTest, DestroysTemplatesOnTheMainThread) {
  struct Slow {};
  struct Card {
    std::thread::id& End;
    ~Card() { End = std::this_thread::get_id(); }
  };
  std::promise<void> begun, allowed;
  std::thread::id end;
  AssetTypes types;
  types.Add<Card>(
      ".card", [&](const AssetFile&) { return std::shared_ptr<Card>(new Card{end}); }, AssetThread::Main);
  types.Add<Slow>(".slow", [&](const AssetFile&) {
    begun.set_value();
    allowed.get_future().wait();
    return std::make_shared<Slow>();
  });
  Library = std::make_unique<AssetLibrary>(std::move(types));
  Write("a.slow", "");
  Write("b.card", "");
  auto bundle = Open();
  bundle->Load<Card>("b");
  Library->LoadAsync(std::move(bundle), "a");
  begun.get_future().wait();
  allowed.set_value();
  Library = nullptr;
  EXPECT_EQ(end, std::this_thread::get_id());
}

// Two files that need each other, loaded on two threads at once: both loads fail, without a deadlock.
TEST_F(BundleTest, RejectsCircularReferences) {
  Write("a.pair.json", R"({"Other": "b"})");
  Write("b.pair.json", R"({"Other": "a"})");
  AssetTypes types = EngineAssetTypes();
  types.AddRecord<Pair>(".pair.json");
  Library = std::make_unique<AssetLibrary>(std::move(types));
  const auto bundle = Open();
  for (int i = 0; i < 50; ++i) {
    const auto a = Library->LoadAsync(bundle, "a");
    EXPECT_THROW(bundle->Load<Pair>("b"), std::runtime_error);
    EXPECT_THROW(Wait(a), std::runtime_error);
  }
}

TEST_F(BundleTest, ReleasesUnusedAssets) {
  auto bundle = Open();
  const auto story = bundle->Load<TextAsset>("texts/story");
  const std::weak_ptr<Texture> texture = bundle->Load<Texture>("hero");
  EXPECT_FALSE(Library->FindAsset(typeid(Texture), "hero").IsEmpty());

  bundle = nullptr;
  EXPECT_TRUE(texture.expired());
  EXPECT_EQ(story->Text, "Once");
  EXPECT_TRUE(Library->FindAsset(typeid(Texture), "hero").IsEmpty());
}

TEST_F(BundleTest, NamesBrokenAssets) {
  Write("hero.atlas.json", R"({"sprites": {"arm": {"area": [0, 0, 400, 2]}}})");
  Write("self.look.json", R"({"Title": 5})");
  const auto bundle = Open();
  const auto error = [&](auto load) -> std::string {
    try {
      load();
    } catch (const std::runtime_error& thrown) {
      return thrown.what();
    }
    return "nothing";
  };
  EXPECT_THAT(error([&] { bundle->Load<SkeletonData>("hero"); }), testing::HasSubstr("hero.atlas.json"));
  EXPECT_THAT(error([&] { bundle->Load<Look>("self"); }), testing::HasSubstr("self.look.json"));
  EXPECT_THAT(error([&] { Library->Open(MakeZip({{"../a.txt", {}}}, ZipPacking::Stored), "bad"); }),
              testing::HasSubstr("../a.txt"));
}

}  // namespace
}  // namespace kelpo
