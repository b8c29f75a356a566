#pragma once

#include <stdexcept>

#include "foundation/Vector3.h"

namespace kelpo {

// Types of an engine, for shared code that also runs without one. They are plain data without operations.

struct Quaternion {
  float w = 0, x = 0, y = 0, z = 0;
  Vector3 eulerAngles;
};

struct Matrix4x4 {  // row index first
  float m00 = 0, m01 = 0, m02 = 0, m03 = 0;
  float m10 = 0, m11 = 0, m12 = 0, m13 = 0;
  float m20 = 0, m21 = 0, m22 = 0, m23 = 0;
  float m30 = 0, m31 = 0, m32 = 0, m33 = 0;
};

struct Resolution {
  int width = 0, height = 0, refreshRate = 0;
};

// The engine's clock always throws here: shared code has a clock of its own.
struct Time {
  [[noreturn]] static float deltaTime() {
    throw std::logic_error("The method or operation is not implemented.");
  }
  static float timeSinceLevelLoad() { return deltaTime(); }
};

// An operation that is always finished.
struct AsyncOperation {
  static constexpr bool isDone = true;
  bool allowSceneActivation = false;
  float progress = 0;
};

}  // namespace kelpo
