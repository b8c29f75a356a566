#pragma once

#include <functional>
#include <memory>
#include <random>
#include <string>
#include <vector>

#include "engine/stage/Handle.h"
#include "engine/stage/Stage.h"
#include "foundation/Vector2.h"

namespace kelpo {

class Ground;
class Bundle;
class Hero;
class Zombie;

// What those in the arena know of each other: stage.The<Playground>().
class Playground {
 public:
  explicit Playground(Stage& stage) : _stage(stage) {}

  std::shared_ptr<Bundle> Assets;
  Handle<class Ground> Ground;
  Handle<Hero> Player;
  std::vector<Handle<Zombie>> Zombies;
  std::function<void(int)> KelposChanged;

  SceneObject& Put(const std::string& what, Vector2 at);  // a new one, from its template
  void Play(const std::string& sound, SceneObject* from = nullptr);
  void TakeKelpo() { KelposChanged(++_kelpos); }

  Zombie* NextZombie(Vector2 to, float reach) const;  // on its feet; null when there is none
  Vector2 AnyPlace();                                 // where one can stand

 private:
  Stage& _stage;
  int _kelpos = 0;
  std::minstd_rand _random;
};

}  // namespace kelpo
