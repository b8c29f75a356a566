#include "screens/hud/HudIcons.h"

#include <algorithm>

#include "engine/picture/SpriteAtlas.h"
#include "resources/ResourceManager.h"
#include "screens/ScreenServices.h"

namespace kelpo {
namespace {

// A picture that shows nothing, as one without a sprite shows its colour.
const SpritePtr& Nothing() {
  static const SpritePtr nothing = Sprite::Whole(std::make_shared<Texture>(Image(1, 1)));
  return nothing;
}

SpritePtr Find(const ScreenServices& services, const char* atlas, std::string name) {
  std::ranges::replace(name, '/', '-');
  const auto sprite = services.Resources.GetFromCacheOrFail<SpriteAtlas>(atlas)->Find(name);
  return sprite == nullptr ? Nothing() : sprite;
}

}  // namespace

SpritePtr AvatarIcon(const ScreenServices& services, const std::string& name) {
  return Find(services, "atlases_avatars", name);
}
SpritePtr WeaponIcon(const ScreenServices& services, const std::string& name) {
  return Find(services, "atlases_icons_menu", name);
}
SpritePtr HudIcon(const ScreenServices& services, const std::string& name) {
  return Find(services, "atlases_mainhud", name);
}

}  // namespace kelpo
