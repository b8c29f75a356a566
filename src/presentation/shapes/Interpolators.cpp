#include "presentation/shapes/Interpolators.h"

#include <cmath>
#include <utility>

namespace kelpo {

float SmoothDampInterpolator::Interpolate(float endValue, bool isAngle, float seconds) {
  if (std::isinf(endValue)) return 0;
  const auto follow = isAngle ? &Mathf::SmoothDampAngle : &Mathf::SmoothDamp;
  return _value = follow(_value, endValue, _velocity, _smoothTime, Mathf::Infinity, seconds);
}

void SmoothDampInterpolator::Reset(float value) {
  _value = value;
  _velocity = 0;
}

float SmoothLinearInterpolator::At(double now) const {
  const float left = _duration > 0 ? Mathf::Clamp01(static_cast<float>(_end - now) / _duration) : 0;
  return StartValue + (TargetValue - StartValue) * (1 - left);
}

Vector3 TargetLinearInterpolator::Interpolate(const Vector3& point, double now) {
  if ((point - _to).SqrMagnitude() > 0.0001f) {
    _from = std::exchange(_to, point);
    _start = now;
  }
  const float part = _duration > 0 ? static_cast<float>(now - _start) / _duration : 2;
  _hasArrived = part > 1;
  return Vector3::Lerp(_from, _to, part);
}

}  // namespace kelpo
