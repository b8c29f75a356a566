#pragma once

#include <memory>

#include "engine/picture/MeshRenderer.h"

namespace kelpo {

class Rnd;
class Scene;
class SpriteAtlas;
class SpriteRenderer;
struct Sprite;

// Shows a sprite and moves it so that its `pivot` is at the parent object's position: (0, 0) is the sprite's
// lower left corner, (1, 1) its upper right one.
void ShowByPivot(SpriteRenderer& renderer, const std::shared_ptr<const Sprite>& sprite, Vector2 pivot);

// A rectangle for a texture, with its `pivot` (given in the same way) at (0, 0).
Mesh CreateQuad(Vector2 size, Vector2 pivot);

// Adds a grey rectangle that covers what is below it. `white` is an all-white sprite.
SpriteRenderer& CreateRectangleSprite(Scene& scene, std::shared_ptr<const Sprite> white);

// A random sprite of an atlas, but never the first one.
std::shared_ptr<const Sprite> RandomSprite(const SpriteAtlas& atlas, Rnd& rnd);

}  // namespace kelpo
