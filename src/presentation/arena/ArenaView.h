#pragma once

#include "definitions/LevelDef.h"
#include "engine/picture/SpriteRenderer.h"
#include "match/level/Arena.h"
#include "presentation/View.h"

namespace kelpo {

// Shows the ground of the arena, its decoration (objects that nobody can collide with), the fog around it and
// its light.
class ArenaView final : public View<Arena>, public ISingleton {
 private:
  Child<SpriteRenderer> Ground{this, "Ground"};

  void OnStart() override;
  void OnEnd() override;
  void ShowGround();
  void AddFog();
  void AddObjects();
  void AddDecal(const LevelDef::ObjectOnLevel& it);
  void AddDecor(const LevelDef::ObjectOnLevel& it);
  SceneObject& AddObject(const LevelDef::ObjectOnLevel& it);
  void AddNeighbours();
};

}  // namespace kelpo
