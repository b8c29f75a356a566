#pragma once

#include <vector>

#include "engine/skeleton/SkeletonAnimation.h"

namespace kelpo {

// Reduces the work on slow devices: while the frame rate is below TargetFps, more and more skeletons are
// posed only in every second frame.
class FrameSkippingManager final : public Component {
 public:
  Field<float> TargetFps{this, "TargetFps", 30};
  Field<int> FramesBeforeUpdate{this, "FramesBeforeUpdate", 5};

  void RegisterRenderer(SkeletonAnimation& skeleton);
  void UnregisterRenderer(SkeletonAnimation& skeleton);

 private:
  void OnLateUpdate() override;
  void CalcSkippingRenderers(float fps);
  void MarkSkippingRenderers();

  std::vector<Handle<SkeletonAnimation>> _renderers;
  int _skippingCount = 0;
  int _frame = 0;
  int _framesMeasured = 0;
  float _accum = 0;  // sum of the frame rates since the last update
};

}  // namespace kelpo
