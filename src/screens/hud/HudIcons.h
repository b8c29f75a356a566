#pragma once

#include <memory>
#include <string>

#include "engine/picture/Sprite.h"

namespace kelpo {

struct ScreenServices;

// Icons by their names in the definitions; null if there is none of that name. Only for use during a match,
// when their atlases are loaded: throws otherwise.
using SpritePtr = std::shared_ptr<const Sprite>;
SpritePtr AvatarIcon(const ScreenServices& services, const std::string& name);
SpritePtr WeaponIcon(const ScreenServices& services, const std::string& name);
SpritePtr HudIcon(const ScreenServices& services, const std::string& name);  // perks, and causes of deaths

}  // namespace kelpo
