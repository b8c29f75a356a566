#include <exception>
#include <span>

#include "engine/EngineComponents.h"
#include "engine/assets/AssetLibrary.h"
#include "engine/assets/EngineAssets.h"
#include "engine/picture/SpriteAtlas.h"
#include "engine/sound/SoundBank.h"

using namespace kelpo;

namespace {

// Finds an asset for every name of a texture or atlas that the tested file refers to.
class OtherAssets final : public IAssetSource {
 public:
  Value FindAsset(const std::type_info& type, std::string_view) override {
    if (type == typeid(Texture)) return _texture;
    if (type == typeid(SpriteAtlas)) return _atlas;
    return {};
  }

 private:
  std::shared_ptr<Texture> _texture = std::make_shared<Texture>(Image(8, 8));
  std::shared_ptr<SpriteAtlas> _atlas = std::const_pointer_cast<SpriteAtlas>(
      SpriteAtlas::Read(R"({"sprites": {"a": {"area": [0, 0, 8, 8]}}})", _texture, "a"));
};

void OpenBundle(const std::vector<std::byte>& bytes) {
  AssetLibrary library(EngineAssetTypes());
  const auto bundle = library.Open(bytes, "any");
  for (const std::string& asset : bundle->Assets()) bundle->Load(nullptr, asset);
}

}  // namespace

// Any file must become an asset or an error. The first byte selects the type of file.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  static const AssetTypes types = [] { return RegisterEngineComponents(), EngineAssetTypes(); }();
  static OtherAssets others;
  constexpr const char* Names[] = {"a.png", "a.atlas.json", "a.skeleton.json", "a.template.json"};
  if (size == 0) return 0;

  const auto rest = std::as_bytes(std::span(data + 1, size - 1));
  const std::vector<std::byte> bytes(rest.begin(), rest.end());
  const std::size_t kind = data[0] - '0';
  try {
    if (kind < std::size(Names)) {
      const std::string name = Names[kind];
      types.Find(name)->Make({name, {{name, bytes}}, others});
      if (kind == 0) Image::Decode(bytes, name);  // usually done when it is first drawn
    } else if (kind == std::size(Names)) {
      OpenBundle(bytes);
    } else {
      ReadBank(bytes, "any");
    }
  } catch (const std::exception&) {
  }
  return 0;
}
