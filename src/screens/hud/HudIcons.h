#pragma once

#include <memory>
#include <string>

#include "engine/picture/Sprite.h"

namespace kelpo {

struct ScreenServices;

// Icons by their names in the definitions; null if there is none of that name. Throws if the atlas isn't
// loaded, which it always is during a match.
using SpritePtr = std::shared_ptr<const Sprite>;
SpritePtr AvatarIcon(const ScreenServices& services, const std::string& name);
SpritePtr WeaponIcon(const ScreenServices& services, const std::string& name);
SpritePtr HudIcon(const ScreenServices& services, const std::string& name);  // perks, and causes of deaths

}  // namespace kelpo
