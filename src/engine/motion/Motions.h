#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "engine/stage/Handle.h"
#include "foundation/Vector3.h"

namespace kelpo {

class CanvasGroup;
class SceneObject;
class Stage;

// The easing of a movement.
enum class Ease {
  Linear,
  Out,      // fast at first
  OutBack,  // the same, but goes beyond the end and comes back
};

// A change of a value over time, also called a tween.
struct Motion {
  float Seconds = 0;
  std::function<void(float progress)> Apply{};  // from 0 to 1, with the easing applied
  Ease Easing = Ease::Out;
};

Motion MoveNumber(float from, float to, float seconds, std::function<void(float)> set,
                  Ease easing = Ease::Out);
Motion ScaleTo(SceneObject& object, Vector3 scale, float seconds, Ease easing = Ease::Out);
Motion FadeTo(CanvasGroup& group, float alpha, float seconds, Ease easing = Ease::Out);

// Makes the scale swing around its current value, less and less. With an elasticity of 0 it swings to one
// side only.
Motion PunchScale(SceneObject& object, Vector3 by, float seconds, float swingsPerSecond = 10,
                  float elasticity = 1);

// Runs motions one after the other, in the stage's time. They stop if their target is destroyed:
//
//     stage.The<Motions>().Run(button, {FadeTo(group, 1, 1.5f), ScaleTo(button, {1, 1, 1}, 0.5f)});
class Motions {
 public:
  explicit Motions(Stage& stage);

  std::uint64_t Run(const StageItem& target, std::vector<Motion> motions,
                    std::function<void()> done = nullptr);
  void Stop(std::uint64_t id);  // values stay as they are; `done` isn't called
  void Clear();

 private:
  struct Series {
    std::uint64_t Id;
    AnyHandle Target;
    std::vector<Motion> Motions;
    std::function<void()> Done;
    std::size_t Current = 0;
    float Passed = 0;
    bool IsOver = false;
  };

  void Update(float seconds);
  static void Advance(Series& series, float seconds);

  std::vector<std::shared_ptr<Series>> _series;
  std::uint64_t _lastId = 0;
};

}  // namespace kelpo
