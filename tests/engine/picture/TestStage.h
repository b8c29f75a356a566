#pragma once

#include "engine/picture/Camera.h"
#include "engine/picture/Painter.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/picture/TestPicture.h"
#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"

namespace kelpo {

// A stage with a camera that shows 8 x 8 units around the origin, with 10 pixels for each unit.
struct TestStage {
  TestStage() { Eye.Size = 4; }

  SceneObject& Place(SceneObject& object, Vector2 place) {
    object.Transform().LocalPosition = place;
    return object;
  }

  // Adds a square with its centre at `place`.
  SpriteRenderer& Add(SceneObject& object, Vector2 place, float side, const Color& color, int order = 0) {
    static const std::shared_ptr<const Sprite> square = Sprite::Whole(Texture::White(), 4);
    Place(object, place).Transform().LocalScale = {side, side, 1};
    SpriteRenderer& renderer = object.Add<SpriteRenderer>();
    renderer.Sprite = square;
    renderer.Color = color;
    renderer.SortingOrder = order;
    return renderer;
  }
  SpriteRenderer& Add(Vector2 place, float side, const Color& color, int order = 0) {
    return Add(World.Add("Square"), place, side, color, order);
  }

  Pixel At(Vector2 place) {
    World.RunFrame(16ms);
    return Screen.Read().At(static_cast<int>(40 + place.x * 10), static_cast<int>(40 - place.y * 10));
  }

  Device Screen{"test", 80, 80, true};
  Stage World;
  Camera& Eye = World.Add("Eye").Add<Camera>();
};

}  // namespace kelpo
