#pragma once

#include <memory>

#include "engine/picture/MeshRenderer.h"

namespace kelpo {

class Rnd;
class Scene;
class SpriteAtlas;
class SpriteRenderer;
struct Sprite;

// Moves the renderer beside the object above it, so that this point of the sprite stands there: (0, 0) is its
// lower left corner, (1, 1) its upper right one.
void ShowByPivot(SpriteRenderer& renderer, const std::shared_ptr<const Sprite>& sprite, Vector2 pivot);

// A rectangle for a texture. This point of it, told in the same way, is (0, 0).
Mesh CreateQuad(Vector2 size, Vector2 pivot);

// A grey sheet over what lies below; the sprite is all white.
SpriteRenderer& CreateRectangleSprite(Scene& scene, std::shared_ptr<const Sprite> white);

// Any of an atlas but the first.
std::shared_ptr<const Sprite> AnyOf(const SpriteAtlas& atlas, Rnd& rnd);

}  // namespace kelpo
