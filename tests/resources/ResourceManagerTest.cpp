#include <gtest/gtest.h>

#include "engine/assets/EngineAssets.h"
#include "engine/assets/TextAsset.h"
#include "engine/machine/Zip.h"
#include "reactive/CompositeDisposable.h"
#include "resources/ResourceManager.h"

namespace kelpo {
namespace {

std::vector<std::byte> Bytes(std::string_view text) {
  const auto* bytes = reinterpret_cast<const std::byte*>(text.data());
  return {bytes, bytes + text.size()};
}

TEST(ResourceManager, AHoldingIsADisposable) {
  AssetLibrary library(EngineAssetTypes());
  ResourceManager resources(library, {{"hello", "texts", "hello"}}, [&](const std::string& name) {
    return library.OpenAsync(
        [] {
          return MakeZip({{"hello.txt", Bytes("Hello")}}, ZipPacking::Stored);
        },
        name);
  });
  std::string said;
  const auto say = [&](const std::shared_ptr<TextAsset>& asset) { said += asset->Text; };
  const auto wait = [&] {
    for (int i = 0; i < 100; ++i) {
      resources.Update();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  };

  CompositeDisposable screen;
  resources.Load<TextAsset>("hello", say).AddTo(screen);
  { const Disposable gaveUp = resources.Load<TextAsset>("hello", say); }
  wait();
  EXPECT_EQ(said, "Hello");
  { const Disposable again = resources.Load<TextAsset>("hello", say); }
  EXPECT_EQ(said, "HelloHello");
  screen.Clear();
  EXPECT_THROW(resources.GetFromCacheOrFail<TextAsset>("hello"), std::runtime_error);
  resources.Load<TextAsset>("none", say, [&] { said += "!"; }).Dispose();
  EXPECT_EQ(said, "HelloHello!");
}

}  // namespace
}  // namespace kelpo
