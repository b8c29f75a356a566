#pragma once

#include "engine/stage/Component.h"
#include "engine/widgets/Pointers.h"

namespace kelpo {

// Tells when a finger comes down on its widget, and when it leaves.
class Trigger final : public Component, public IPressable {
 public:
  ComponentEvent<Vector2> Pressed{this, "Pressed"};  // with the place on the canvas
  ComponentEvent<> Released{this, "Released"};

 private:
  void OnPress(const Pointer& pointer) override { Pressed(pointer.Position); }
  void OnRelease(const Pointer&) override { Released(); }
};

}  // namespace kelpo
