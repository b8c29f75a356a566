#pragma once

#include <memory>
#include <random>
#include <vector>

#include "engine/picture/Renderer.h"
#include "engine/picture/Sprite.h"
#include "foundation/Enumeration.h"

namespace kelpo {

// Where particles start and where they fly: from one point to all sides, from anywhere in a circle outwards,
// or from anywhere in a cone along it. The cone lies along the object's x axis.
ENUMERATION(ParticleShape, "Engine", Point, Circle, Cone)

// Many small copies of a sprite that fly, grow, fade and vanish.
class ParticleSystem final : public Renderer {
 public:
  Field<std::shared_ptr<const class Sprite>> Sprite{this, "Sprite"};  // none: a white square

  // Emission: Burst particles at the start of each round, and Rate particles per second.
  Field<bool> PlaysOnEnable{this, "PlaysOnEnable", true};
  Field<bool> IsLooping{this, "IsLooping", true};
  Field<float> Duration{this, "Duration", 1};  // of a round, in seconds
  Field<int> Burst{this, "Burst"};
  Field<float> Rate{this, "Rate", 10};  // per second

  // How particles start.
  Field<ParticleShape> Shape{this, "Shape"};
  Field<float> Radius{this, "Radius", 1};  // of the circle
  Field<float> Length{this, "Length", 1};  // of the cone
  Field<float> Angle{this, "Angle", 25};   // of the cone, from its middle to its side
  Field<float> Lifetime{this, "Lifetime", 1};
  Field<float> Speed{this, "Speed", 1};
  Field<Vector2> StartSize{this, "StartSize", {0.2f, 0.2f}};
  Field<Color> StartColor{this, "StartColor", Color::White};
  Field<float> Randomness{this, "Randomness", 0.3f};  // how much lifetime, speed and size vary; 0: not at all

  // How particles change.
  Field<float> EndSize{this, "EndSize", 1};                    // relative to StartSize
  Field<Color> EndColor{this, "EndColor", Color(1, 1, 1, 0)};  // multiplied with StartColor
  Field<Vector2> Acceleration{this, "Acceleration"};           // such as gravity
  Field<float> Spin{this, "Spin"};                             // degrees per second
  Field<bool> IsGlowing{this, "IsGlowing"};                    // additive blending
  Field<bool> UsesWorldSpace{this, "UsesWorldSpace"};          // particles don't move with the object

  // Start and stop this system and all those below its object. Stop lets flying particles live on.
  void Play();
  void Stop();
  bool IsPlaying() const { return _isPlaying; }
  int Count() const { return static_cast<int>(_particles.size()); }

  Rect Bounds() const override;

 private:
  static constexpr std::size_t MaxCount = 2000;

  struct Particle {
    Vector2 At, Velocity;
    float Age, Lifetime;
    float Angle;
    Vector2 Size;
    Color First;
  };

  void OnEnable() override;
  void OnDisable() override;
  void OnUpdate() override;
  void Draw(DrawList& list) override;

  void Start();
  void Move(float seconds);
  void Emit(float seconds);
  void AddParticle();
  float Random(float from, float to);

  bool _isPlaying = false;
  float _time = 0;  // seconds since the round began
  float _due = 0;   // particles still to emit, with a fraction
  std::vector<Particle> _particles;
  std::minstd_rand _random;
};

}  // namespace kelpo
