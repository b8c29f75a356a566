#pragma once

#include "foundation/Vector3.h"

namespace kelpo {

// Follows a value smoothly.
class SmoothDampInterpolator {
 public:
  explicit SmoothDampInterpolator(float smoothTime) : _smoothTime(smoothTime) {}

  float Interpolate(float endValue, bool isAngle, float seconds);  // 0 for an infinite value
  void Reset(float value);

 private:
  const float _smoothTime;
  float _value = 0;
  float _velocity = 0;
};

// Goes linearly from StartValue to TargetValue within `duration`, and stays there. `now` is in seconds, of
// any clock.
class SmoothLinearInterpolator {
 public:
  float StartValue = 0;
  float TargetValue = 1;

  void Start(double now, float duration) { _end = now + duration, _duration = duration; }
  float At(double now) const;

 private:
  double _end = 0;
  float _duration = 0;
};

// Follows a point that jumps from place to place: it moves linearly to each new place, always within
// `duration`.
class TargetLinearInterpolator {
 public:
  explicit TargetLinearInterpolator(float duration, const Vector3& start = {})
      : _duration(duration), _from(start), _to(start) {}

  Vector3 Interpolate(const Vector3& point, double now);
  bool IsInterpolated() const { return _hasArrived; }

 private:
  const float _duration;
  Vector3 _from, _to;
  double _start = 0;
  bool _hasArrived = false;
};

}  // namespace kelpo
