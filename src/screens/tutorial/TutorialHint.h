#pragma once

#include <string>

#include "engine/device/Machine.h"
#include "engine/input/KeyLabels.h"
#include "screens/ScreenViewModel.h"

namespace kelpo {

// A text in one of the upper corners that tells new players what to do.
class TutorialHintModel final : public ModelBase {
 public:
  explicit TutorialHintModel(const ScreenServices&) {}

  Reactive<std::string> HintText{this, "HintText"};     // the text's key; empty: no hint
  Reactive<bool> IsLeftOrRight{this, "IsLeftOrRight"};  // true: left

  void ShowHint(const std::string& hintText, bool isLeftOrRight) {
    HintText = hintText;
    IsLeftOrRight = isLeftOrRight;
  }
  void HideHint() { HintText = ""; }
};

class TutorialHintViewModel final : public ScreenViewModel<TutorialHintModel> {
 public:
  using ScreenViewModel::ScreenViewModel;

  Text HintText{this, "HintText", [this] { return TextOfHint(); }};
  Flag IsVisible{this, "IsVisible",
                 [this] { return Model->HintText->find_first_not_of(" \t\n") != std::string::npos; }};

  // The panel stands in its corner and is mirrored on the right.
  Computed<Vector2> Corner{this, "Corner", [this] { return Vector2(Model->IsLeftOrRight ? 0 : 1, 1); }};
  Computed<Vector2> AnchoredPosition{this, "AnchoredPosition",
                                     [this] { return Vector2(Model->IsLeftOrRight ? 200 : -200, -100); }};
  Computed<Vector3> ImageScale{this, "ImageScale",
                               [this] { return Vector3(Model->IsLeftOrRight ? 1 : -1, 1, 1); }};

 private:
  // For players with a keyboard, hints about sticks have another text, whose key ends with "_KEYS".
  std::string TextOfHint() const {
    const std::string keys = Model->HintText() + "_KEYS";
    const std::string text = IsPhone(Services.Machine.Kind()) ? keys : Localize(keys);
    return text == keys ? Localize(Model->HintText()) : WithKeyLabels(text);
  }
};

}  // namespace kelpo
