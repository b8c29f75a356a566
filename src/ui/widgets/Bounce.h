#pragma once

#include <string>

#include "engine/motion/Motions.h"
#include "engine/stage/SceneObject.h"
#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"

namespace kelpo {

// Lets its object pop up when it appears, and again whenever a value changes. Only for objects
// with a scale of 1.
class Bounce final : public Component {
 public:
  Field<float> From{this, "From", 1};  // the scale with which the object appears, before it grows to 1
  Field<std::string> Value{this, "Value", {}, &Bounce::ShowChange};

 private:
  void OnEnable() override {
    if (From != 1) Settle(From, Ease::OutBack);
  }
  void OnStart() override { _hasAppeared = true; }
  void OnDisable() override {
    Owner().Stage().The<Motions>().Stop(_motion);
    Owner().Transform().LocalScale = Vector3::One;
  }

  void ShowChange() {
    constexpr float Larger = 1.3f;
    if (_hasAppeared && IsOn()) Settle(Larger, Ease::Out);
  }
  void Settle(float scale, Ease easing) {
    auto& motions = Owner().Stage().The<Motions>();
    motions.Stop(_motion);
    Owner().Transform().LocalScale = Vector3{scale, scale, 1};
    _motion = motions.Run(*this, {ScaleTo(Owner(), Vector3::One, 0.25f, easing)});
  }

  std::uint64_t _motion = 0;
  bool _hasAppeared = false;
};

}  // namespace kelpo
