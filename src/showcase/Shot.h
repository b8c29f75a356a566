#pragma once

#include "engine/stage/Component.h"
#include "foundation/Vector2.h"

namespace kelpo {

// Flies until it hits something or has come far enough.
class Shot final : public Component {
 public:
  Vector2 Direction{1, 0};

 private:
  void OnUpdate() override;
  void Burst();

  float _flown = 0;
};

// Lies there until the hero comes by.
class Kelpo final : public Component {
 private:
  void OnUpdate() override;
  Coroutine Vanish();

  bool _isTaken = false;
};

// Ends its object after a while.
class Fleeting final : public Component {
 public:
  Field<float> Seconds{this, "Seconds", 1};

 private:
  void OnStart() override;
};

}  // namespace kelpo
