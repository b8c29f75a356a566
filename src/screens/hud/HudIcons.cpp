#include "screens/hud/HudIcons.h"

#include <algorithm>

#include "engine/picture/SpriteAtlas.h"
#include "resources/ResourceManager.h"
#include "screens/ScreenServices.h"

namespace kelpo {
namespace {

SpritePtr Find(const ScreenServices& services, const char* atlas, std::string name) {
  std::ranges::replace(name, '/', '-');
  return services.Resources.GetFromCacheOrFail<SpriteAtlas>(atlas)->Find(name);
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
