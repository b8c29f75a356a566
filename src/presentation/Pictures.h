#pragma once

#include <memory>

#include "foundation/Vector2.h"

namespace kelpo {

class Rnd;
class SpriteAtlas;
class SpriteRenderer;
struct Sprite;

// Moves the renderer beside the object above it, so that this point of the sprite stands there: (0, 0) is its
// lower left corner, (1, 1) its upper right one.
void ShowByPivot(SpriteRenderer& renderer, const std::shared_ptr<const Sprite>& sprite, Vector2 pivot);

// Any of an atlas but the first.
std::shared_ptr<const Sprite> AnyOf(const SpriteAtlas& atlas, Rnd& rnd);

}  // namespace kelpo
