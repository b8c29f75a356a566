#pragma once

#include "engine/picture/ParticleSystem.h"
#include "engine/stage/Transform.h"

namespace kelpo {

// Sets the length and width of a particle effect, so that clips and templates can change them.
class EffectSettings : public Component {
 public:
  Field<float> Length{this, "Length", 1, &EffectSettings::Shape};  // 0.1 at least
  Field<float> Angle{this, "Angle", 1, &EffectSettings::Shape};    // degrees, 1 at least

 private:
  void OnStart() final { Shape(); }
  virtual void Shape() = 0;
};

// Applies both values to the first particle system below its object.
class BubbleGun final : public EffectSettings {
  void Shape() override;
};

// A ray of particles of this length, with an object at its end.
class LaserGun final : public EffectSettings {
 public:
  Field<Handle<Transform>> RayTransform{this, "RayTransform"};
  Field<Handle<Transform>> EndTransform{this, "EndTransform"};

 private:
  void Shape() override;
};

}  // namespace kelpo
