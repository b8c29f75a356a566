#include "engine/widgets/Toggle.h"

#include "engine/stage/SceneObject.h"

namespace kelpo {

void Toggle::OnClick() {
  if (IsInteractable) IsChecked = !IsChecked;
}

void Toggle::Show() {
  if (Check) Check->SetActive(IsChecked);
}

void Toggle::Change() {
  Show();
  Changed(IsChecked);
}

}  // namespace kelpo
