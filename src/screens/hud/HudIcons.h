#pragma once

#include <memory>
#include <string>

#include "engine/picture/Sprite.h"

namespace kelpo {

struct ScreenServices;

// Pictures by their names in the definitions, out of atlases that are held while there is a match. Null where
// there is none of that name.
using SpritePtr = std::shared_ptr<const Sprite>;
SpritePtr AvatarIcon(const ScreenServices& services, const std::string& name);
SpritePtr WeaponIcon(const ScreenServices& services, const std::string& name);
SpritePtr HudIcon(const ScreenServices& services, const std::string& name);  // perks, and causes of deaths

}  // namespace kelpo
