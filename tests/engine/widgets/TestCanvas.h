#pragma once

#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "engine/input/UserInput.h"
#include "engine/stage/SceneObject.h"
#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Picture.h"

namespace kelpo {

// A canvas with widgets, and touches whose positions are given on the canvas.
class TestCanvas : public testing::Test {
 protected:
  SceneObject& Place(std::string name, Rect area, SceneObject* parent = nullptr) {
    SceneObject& object = (parent == nullptr ? _canvas.Owner() : *parent).AddChild(std::move(name));
    auto& rect = object.Add<RectTransform>();
    rect.SetSize(area.Size());
    rect.AnchoredPosition = area.Center();
    object.Add<Picture>();
    return object;
  }
  void Touch(int finger, TouchPhase phase, Vector2 position) {
    _stage.The<UserInput>().SetTouch({finger, phase, _canvas.ToScreen(position)});
  }
  void Tap(Vector2 position) {
    Touch(1, TouchPhase::Began, position);
    Touch(1, TouchPhase::Ended, position);
    Run();
  }
  void Key(const std::string& key, bool isHeld = true) { _stage.The<UserInput>().SetKey(key, isHeld); }
  void Run(int frames = 1) {
    for (int i = 0; i < frames; ++i) _stage.RunFrame(50ms);
  }

  std::vector<std::string> _calls;
  Stage _stage;
  Canvas& _canvas = _stage.Add("Canvas").Add<Canvas>();
};

}  // namespace kelpo
