#pragma once

#include <string>

#include "engine/stage/Component.h"
#include "engine/widgets/SimulatedFinger.h"

namespace kelpo {

// Lets the mouse control the VirtualJoystick on the same object. The stick points from the figure that the
// camera follows to the mouse pointer, so players aim at what they point at. It works while a key is held;
// without a key, while the mouse button is held, if it wasn't pressed on another widget that uses the mouse.
class MouseHold final : public Component {
 public:
  Field<std::string> Key{this, "Key"};         // empty: the mouse button
  Field<float> Distance{this, "Distance", 1};  // in the world, at which the stick is pulled all the way
  Field<float> Height{this, "Height"};         // in the world; how high above the ground the targets are

 private:
  void OnEnable() override;
  void OnUpdate() override;
  void OnDisable() override { _finger.Release(Owner()); }
  bool IsHeld();                     // also follows the mouse button, so it must be called in every frame
  bool IsFree(Vector2 pixel) const;  // of other widgets that use the mouse
  Vector2 Pull() const;

  SimulatedFinger _finger;
  bool _isButtonHeld = false;
};

}  // namespace kelpo
