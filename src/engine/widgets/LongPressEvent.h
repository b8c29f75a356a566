#pragma once

#include "engine/stage/Clock.h"
#include "engine/widgets/Pointers.h"

namespace kelpo {

// Reports a long press on its object, once for each press. A finger that leaves the object ends the press.
class LongPressEvent final : public Component, public IPressable {
 public:
  Field<float> DurationThreshold{this, "DurationThreshold", 1};  // seconds of the game's time
  ComponentEvent<> OnLongPress{this, "OnLongPress"};

 private:
  void OnPress(const Pointer&) override {
    _timePressStarted = Time().Time;
    _isPointerDown = true;
  }
  void OnRelease(const Pointer&) override { _isPointerDown = false; }
  void OnHover(bool isOver) override { _isPointerDown = _isPointerDown && isOver; }

  void OnDisable() override { _isPointerDown = false; }
  void OnUpdate() override {
    if (!_isPointerDown || Time().Time - _timePressStarted <= DurationThreshold) return;
    _isPointerDown = false;
    OnLongPress();
  }

  bool _isPointerDown = false;
  double _timePressStarted = 0;
};

}  // namespace kelpo
