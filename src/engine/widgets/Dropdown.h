#pragma once

#include <string>
#include <vector>

#include "engine/widgets/Graphic.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pointers.h"

namespace kelpo {

// Shows one of several texts; a press opens the list of all of them.
class Dropdown final : public Component, public IPressable {
 public:
  Field<bool> IsInteractable{this, "IsInteractable", true};
  Field<std::vector<std::string>> Options{this, "Options", {}, &Dropdown::Choose};
  Field<int> Selected{this, "Selected", 0, &Dropdown::Choose};  // clamped to the options
  Field<Handle<Label>> Caption{this, "Caption", nullptr, &Dropdown::Choose};
  // Shown while the list is open. Its first child is the pattern for the items: a button with a label.
  Field<Handle<SceneObject>> List{this, "List"};
  ComponentEvent<int> SelectionChanged{this, "SelectionChanged"};

 private:
  void OnWake() override;
  void OnUpdate() override;
  void OnClick() override;

  void Choose();
  void Open();
  void Close();

  int _lastReported = 0;
};

}  // namespace kelpo
