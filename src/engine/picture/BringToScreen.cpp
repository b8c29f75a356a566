#include "engine/picture/BringToScreen.h"

#include "engine/picture/Device.h"

namespace kelpo {

YieldData BringToScreen(IAssetSource& assets, std::vector<std::string> pictures) {
  if (Device* const screen = Device::Current()) {
    for (const std::string& name : pictures) {
      if (auto picture = assets.Find<Texture>(name)) screen->Textures().Expect(std::move(picture));
    }
  }
  constexpr auto wait = []() -> Generator<float> {
    while (Device::Current() != nullptr && Device::Current()->Textures().BringNext()) co_yield 0.0f;
  };
  return wait();
}

}  // namespace kelpo
