#pragma once

#include "engine/picture/ParticleSystem.h"
#include "engine/stage/Transform.h"

namespace kelpo {

// Shapes a particle effect by how far and how wide it reaches, for clips and templates.
class EffectSettings : public Component {
 public:
  Field<float> Length{this, "Length", 1, &EffectSettings::Shape};  // 0.1 at least
  Field<float> Angle{this, "Angle", 1, &EffectSettings::Shape};    // degrees, 1 at least

 private:
  void OnStart() final { Shape(); }
  virtual void Shape() = 0;
};

// The first particles below it fill the cone.
class BubbleGun final : public EffectSettings {
  void Shape() override;
};

// A ray of particles that is as long, with something at its end.
class LaserGun final : public EffectSettings {
 public:
  Field<Handle<Transform>> RayTransform{this, "RayTransform"};
  Field<Handle<Transform>> EndTransform{this, "EndTransform"};

 private:
  void Shape() override;
};

}  // namespace kelpo
