#include "skeletons/FrameSkippingManager.h"

#include <algorithm>
#include <cmath>

#include "engine/stage/Clock.h"
#include "engine/stage/SceneObject.h"

namespace kelpo {

void FrameSkippingManager::RegisterRenderer(SkeletonAnimation& skeleton) {
  const Handle<SkeletonAnimation> handle(&skeleton);
  if (std::ranges::find(_renderers, handle) == _renderers.end()) _renderers.push_back(handle);
}

void FrameSkippingManager::UnregisterRenderer(SkeletonAnimation& skeleton) {
  skeleton.SkipsFrame = false;
  std::erase(_renderers, Handle<SkeletonAnimation>(&skeleton));
}

void FrameSkippingManager::OnLateUpdate() {
  std::erase_if(_renderers, [](const auto& it) { return !it; });
  ++_frame;
  _accum += 1 / Time().UnscaledDelta;
  if (++_framesMeasured >= FramesBeforeUpdate) {
    CalcSkippingRenderers(_accum / static_cast<float>(_framesMeasured));
    _framesMeasured = 0;
    _accum = 0;
  }
  MarkSkippingRenderers();
}

// Changes the number of skipping skeletons by the difference between the target and the measured frame rate.
void FrameSkippingManager::CalcSkippingRenderers(float fps) {
  const float difference = TargetFps - fps;
  if (!(std::abs(difference) >= 0.2f)) return;
  const int step = static_cast<int>(std::clamp(difference, -1000.0f, 1000.0f));
  _skippingCount = std::clamp(_skippingCount + step, 0, static_cast<int>(_renderers.size()));
}

// Neighbours in the list skip alternate frames, so that each frame has about the same work.
void FrameSkippingManager::MarkSkippingRenderers() {
  int place = 0;
  for (const auto& renderer : _renderers) {
    const bool isShown = renderer->IsEnabled() && renderer->Owner().IsActiveInTree();
    renderer->SkipsFrame = isShown && place < _skippingCount && (_frame + place) % 2 == 0;
    if (isShown) ++place;
  }
}

}  // namespace kelpo
