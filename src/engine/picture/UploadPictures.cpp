#include "engine/picture/UploadPictures.h"

#include "engine/picture/Device.h"

namespace kelpo {

YieldData UploadPictures(IAssetSource& assets, std::vector<std::string> pictures) {
  if (Device* const screen = Device::Current()) {
    for (const std::string& name : pictures) {
      if (auto picture = assets.Find<Texture>(name)) screen->Textures().DecodeAhead(std::move(picture));
    }
  }
  constexpr auto wait = []() -> Generator<float> {
    while (Device::Current() != nullptr && Device::Current()->Textures().UploadNext()) co_yield 0.0f;
  };
  return wait();
}

}  // namespace kelpo
