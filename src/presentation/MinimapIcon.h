#pragma once

#include <memory>

#include "presentation/View.h"

namespace kelpo {

struct Sprite;

// What the minimap shows of an actor: a sprite that only its camera sees. The view moves it, and ends it.
SceneObject& AddMinimapIcon(const AnyView& view, const std::shared_ptr<Sprite>& sprite, float scale,
                            int sortingOrder);

}  // namespace kelpo
