#pragma once

#include <memory>
#include <string>

#include "engine/skeleton/Skin.h"

namespace kelpo {

// A whole skin whose pictures stand together on one new texture, so that it is drawn in one go.
struct PackedSkin {
  std::shared_ptr<const class Skin> Skin;
  std::shared_ptr<const class Texture> Texture;
};

// What has no pixels to copy (nothing to draw, or a target) is taken over as it is. The texture is null
// when the pictures don't fit on one of `maxSide` pixels.
PackedSkin PackSkin(const Skin& skin, const std::string& name, int padding = 2, int maxSide = 4096);

}  // namespace kelpo
