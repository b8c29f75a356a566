#pragma once

#include <vector>

#include "engine/skeleton/SkeletonAnimation.h"

namespace kelpo {

// Spares a slow device work: while there are fewer frames a second than it should be, more and more skeletons
// take their pose in every second frame only.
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
  float _accum = 0;  // of the frames measured, how many of each would fit in a second
};

}  // namespace kelpo
