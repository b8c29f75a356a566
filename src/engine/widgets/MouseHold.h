#pragma once

#include <string>

#include "engine/stage/Component.h"
#include "engine/widgets/HeldWidget.h"

namespace kelpo {

// Lets the mouse pull the stick on the same object, as seen from whom the camera follows: a player aims at
// what he points at, while he holds a key, or the button of the mouse where no other widget is.
class MouseHold final : public Component {
 public:
  Field<std::string> Key{this, "Key"};         // none: the button
  Field<float> Distance{this, "Distance", 1};  // in the world, for which the stick is pulled all the way
  Field<float> Height{this, "Height"};         // in the world, of what one points at above the ground

 private:
  void OnUpdate() override;
  void OnDisable() override { _widget.Release(Owner()); }
  bool IsHeld();
  Vector2 Pull() const;

  HeldWidget _widget;
  bool _isButtonHeld = false;
};

}  // namespace kelpo
