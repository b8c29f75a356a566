#include "engine/widgets/Dropdown.h"

#include <algorithm>

#include "engine/stage/SceneObject.h"
#include "engine/stage/Stage.h"
#include "engine/widgets/Button.h"

namespace kelpo {

void Dropdown::OnWake() {
  if (List) List->SetActive(false);
  Choose();
}

void Dropdown::Choose() {
  const int last = static_cast<int>(Options->size()) - 1;
  Selected.Store(std::clamp(Selected(), 0, std::max(last, 0)));
  if (Caption) Caption->Text = last < 0 ? "" : Options->at(Selected);
  if (std::exchange(_lastReported, Selected) != Selected) SelectionChanged(Selected);
}

void Dropdown::OnClick() {
  if (!IsInteractable || !List) return;
  if (List->IsActive()) {
    Close();
  } else {
    Open();
  }
}

void Dropdown::Open() {
  if (List->Children().empty()) return;
  SceneObject& pattern = *List->Children().front();
  pattern.SetActive(true);
  for (int i = 0; i < static_cast<int>(Options->size()); ++i) {
    SceneObject& item = pattern.Clone(*List());
    if (auto* label = item.GetBelow<Label>(true)) label->Text = Options->at(i);
    item.GetOrAdd<Button>().Clicked.Listen(this, [this, i] {
      Close();
      Selected = i;
    });
  }
  pattern.SetActive(false);
  List->SetActive(true);
}

void Dropdown::Close() {
  List->SetActive(false);
  for (const auto& child : List->Children()) {
    if (child != List->Children().front()) child->Destroy();
  }
}

// A press outside closes the list.
void Dropdown::OnUpdate() {
  if (!List || !List->IsActive()) return;
  const SceneObject* pressed = Owner().Stage().The<Pointers>().LastPressed();
  if (pressed == nullptr || !(pressed->IsWithin(Owner()) || pressed->IsWithin(*List()))) Close();
}

}  // namespace kelpo
