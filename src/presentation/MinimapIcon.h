#pragma once

#include <memory>

#include "presentation/View.h"

namespace kelpo {

struct Sprite;

// Adds an actor's icon to the minimap: a sprite that only the minimap's camera shows; null: an invisible one.
// The caller moves and destroys it.
SceneObject& AddMinimapIcon(const AnyView& view, const std::shared_ptr<Sprite>& sprite, float scale,
                            int sortingOrder);

}  // namespace kelpo
