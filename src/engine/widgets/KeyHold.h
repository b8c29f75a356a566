#pragma once

#include <string>

#include "engine/stage/Component.h"
#include "engine/widgets/SimulatedFinger.h"

namespace kelpo {

// Lets keys act like a finger on the widget of the same object: one key presses it in its middle, four keys
// drag from there in their directions. A button is clicked at once, not when the key is released. For a
// second key, a button can have another KeyHold on an object below it.
class KeyHold final : public Component {
 public:
  Field<std::string> Key{this, "Key"};
  Field<std::string> Up{this, "Up"};
  Field<std::string> Left{this, "Left"};
  Field<std::string> Down{this, "Down"};
  Field<std::string> Right{this, "Right"};
  Field<float> Reach{this, "Reach", 250};  // how far they drag

 private:
  void OnUpdate() override;
  void OnDisable() override { _finger.Release(Owner()); }
  bool IsCovered() const;

  SimulatedFinger _finger;
};

}  // namespace kelpo
