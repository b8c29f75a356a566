#include "screens/hud/HudIcons.h"

#include "engine/picture/SpriteAtlas.h"
#include "resources/ResourceManager.h"
#include "screens/IconHelper.h"
#include "screens/ScreenServices.h"

namespace kelpo {
namespace {

SpritePtr Find(const ScreenServices& services, const char* atlas, const std::string& name) {
  return services.Resources.GetFromCacheOrFail<SpriteAtlas>(atlas)->Find(IconHelper::FullSpriteName(name));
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
