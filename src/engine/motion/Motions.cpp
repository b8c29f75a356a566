#include "engine/motion/Motions.h"

#include <algorithm>
#include <cmath>
#include <exception>
#include <numbers>
#include <optional>
#include <utility>

#include "engine/stage/SceneObject.h"
#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"
#include "engine/widgets/CanvasGroup.h"
#include "foundation/LogManager.h"

namespace kelpo {

namespace {

float Eased(Ease easing, float progress) {
  const float rest = progress - 1;
  switch (easing) {
    case Ease::Out:
      return 1 - rest * rest;
    case Ease::OutBack:
      return 1 + rest * rest * (2.70158f * rest + 1.70158f);
    default:
      return progress;
  }
}

}  // namespace

Motion MoveNumber(float from, float to, float seconds, std::function<void(float)> set, Ease easing) {
  return {seconds, [=, set = std::move(set)](float progress) { set(from + (to - from) * progress); }, easing};
}

// Starts from the scale that the object has when the motion begins.
Motion ScaleTo(SceneObject& object, Vector3 scale, float seconds, Ease easing) {
  const auto apply = [handle = Handle(&object), scale,
                      from = std::optional<Vector3>()](float progress) mutable {
    if (!handle) return;
    Transform& transform = handle->Transform();
    if (!from) from = transform.LocalScale;
    transform.LocalScale = Vector3::LerpUnclamped(*from, scale, progress);
  };
  return {seconds, apply, easing};
}

Motion FadeTo(CanvasGroup& group, float alpha, float seconds, Ease easing) {
  const auto apply = [handle = Handle(&group), alpha, from = std::optional<float>()](float progress) mutable {
    if (!handle) return;
    if (!from) from = handle->Alpha;
    handle->Alpha = *from + (alpha - *from) * progress;
  };
  return {seconds, apply, easing};
}

Motion PunchScale(SceneObject& object, Vector3 by, float seconds, float swingsPerSecond, float elasticity) {
  const float turns = swingsPerSecond * seconds * std::numbers::pi_v<float>;
  const auto apply = [=, handle = Handle(&object), from = std::optional<Vector3>()](float progress) mutable {
    if (!handle) return;
    Transform& transform = handle->Transform();
    if (!from) from = transform.LocalScale;
    const float swing = std::sin(turns * progress) * (1 - progress);
    transform.LocalScale = *from + by * (swing < 0 ? swing * elasticity : swing);
  };
  return {seconds, apply, Ease::Linear};
}

Motions::Motions(Stage& stage) {
  stage.Every(FrameStep::Animation, [this, &stage] { Update(stage.Clock.Delta); });
}

std::uint64_t Motions::Run(const StageItem& target, std::vector<Motion> motions, std::function<void()> done) {
  _series.push_back(
      std::make_shared<Series>(++_lastId, AnyHandle(&target), std::move(motions), std::move(done)));
  return _lastId;
}

// Goes through a copy, as the functions that it calls may start and stop motions.
void Motions::Update(float seconds) {
  const auto running = _series;
  for (const auto& series : running) {
    try {
      Advance(*series, seconds);
    } catch (const std::exception& error) {
      series->IsOver = true;
      Error(LogOf<Motions>(), "A motion failed.", error);
    }
  }
  std::erase_if(_series, [](const auto& series) { return series->IsOver; });
}

// Time that is left when one motion ends counts for the next.
void Motions::Advance(Series& series, float seconds) {
  series.Passed += seconds;
  while (!series.IsOver && series.Target.Item() != nullptr && series.Current < series.Motions.size()) {
    const Motion& motion = series.Motions[series.Current];
    const bool isDone = series.Passed >= motion.Seconds;
    motion.Apply(Eased(motion.Easing, isDone ? 1 : series.Passed / motion.Seconds));
    if (!isDone) return;
    series.Passed -= motion.Seconds;
    ++series.Current;
  }
  const bool hasEnded = !std::exchange(series.IsOver, true) && series.Target.Item() != nullptr;
  if (hasEnded && series.Done) series.Done();
}

void Motions::Stop(std::uint64_t id) {
  for (const auto& series : _series) series->IsOver = series->IsOver || series->Id == id;
}

void Motions::Clear() {
  for (const auto& series : _series) series->IsOver = true;
}

}  // namespace kelpo
