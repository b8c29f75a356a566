#include <gtest/gtest.h>

#include "engine/EngineComponents.h"
#include "engine/input/UserInput.h"
#include "engine/stage/ObjectTemplate.h"
#include "engine/stage/Stage.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Label.h"

namespace kelpo {

TEST(EngineComponents, MakeAScreenFromATemplate) {
  RegisterEngineComponents();
  const ObjectTemplate screen("screen", R"({
    "Name": "Screen",
    "Components": [
      {"Type": "RectTransform"},
      {"Type": "Canvas", "Reference": [1280, 720]},
      {"Type": "LayoutGroup", "Kind": "Column", "Align": [1, 0], "Padding": {"Right": 20, "Bottom": 10}}
    ],
    "Children": [{
      "Name": "Play",
      "Components": [
        {"Type": "RectTransform", "SizeDelta": [200, 80]},
        {"Type": "Picture", "Color": "#40C0FF", "Mode": "Sliced"},
        {"Type": "Button", "Colors": {"Pressed": "#808080"}}
      ],
      "Children": [{
        "Name": "Text",
        "Components": [
          {"Type": "RectTransform", "AnchorMin": [0, 0], "AnchorMax": [1, 1], "SizeDelta": [0, 0]},
          {"Type": "Label", "Text": "Play", "Across": "Middle", "Down": "Middle"}
        ]
      }]
    }]
  })");

  Stage stage;
  SceneObject& object = screen.Clone(stage.ActiveScene().Root());
  auto* button = object.GetBelow<Button>();
  int clicks = 0;
  button->Clicked.Listen(button, [&] { ++clicks; });
  stage.RunFrame(16ms);
  for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
    stage.The<UserInput>().SetTouch({0, phase, {1070, 80}});  // 200 x 80 in the lower right corner
  }
  stage.RunFrame(16ms);
  EXPECT_EQ(clicks, 1);
}

}  // namespace kelpo
