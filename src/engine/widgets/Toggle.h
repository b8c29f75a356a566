#pragma once

#include "engine/stage/Component.h"
#include "engine/widgets/Pointers.h"

namespace kelpo {

// A checkbox.
class Toggle final : public Component, public IPressable {
 public:
  Field<bool> IsInteractable{this, "IsInteractable", true};
  Field<bool> IsChecked{this, "IsChecked", false, &Toggle::Change};
  Field<Handle<SceneObject>> Check{this, "Check"};  // only shown while it is checked
  ComponentEvent<bool> Changed{this, "Changed"};

 private:
  void OnWake() override { Show(); }
  void OnClick() override;
  void Show();
  void Change();
};

}  // namespace kelpo
