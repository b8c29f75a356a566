#include "engine/picture/ParticleSystem.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/stage/Clock.h"
#include "engine/stage/SceneObject.h"

namespace kelpo {

namespace {

Vector2 Toward(float degrees) {
  const float radians = degrees * std::numbers::pi_v<float> / 180;
  return {std::cos(radians), std::sin(radians)};
}

}  // namespace

void ParticleSystem::Play() {
  for (ParticleSystem* system : Owner().AllBelow<ParticleSystem>()) system->Start();
}

void ParticleSystem::Stop() {
  for (ParticleSystem* system : Owner().AllBelow<ParticleSystem>()) system->_isPlaying = false;
}

void ParticleSystem::Start() {
  _isPlaying = true;
  _time = 0;
  _due = static_cast<float>(Burst);
}

void ParticleSystem::OnEnable() {
  Renderer::OnEnable();
  if (PlaysOnEnable) Start();
}

void ParticleSystem::OnDisable() {
  Renderer::OnDisable();
  _isPlaying = false;
  _particles.clear();
}

void ParticleSystem::OnUpdate() {
  const float seconds = Time().Delta;
  Move(seconds);
  if (_isPlaying) Emit(seconds);
}

void ParticleSystem::Move(float seconds) {
  for (Particle& particle : _particles) {
    particle.Age += seconds;
    particle.Velocity += Acceleration * seconds;
    particle.At += particle.Velocity * seconds;
    particle.Angle += Spin * seconds;
  }
  std::erase_if(_particles, [](const Particle& particle) { return particle.Age >= particle.Lifetime; });
}

void ParticleSystem::Emit(float seconds) {
  _time += seconds;
  _due += Rate * seconds;
  if (_time >= Duration) {
    _isPlaying = IsLooping;
    _time = 0;
    if (IsLooping) _due += static_cast<float>(Burst);
  }
  const auto room = static_cast<float>(MaxCount - _particles.size());
  for (_due = std::min(_due, room); _due >= 1; --_due) AddParticle();
}

float ParticleSystem::Random(float from, float to) {
  return std::uniform_real_distribution(from, std::max(from, to))(_random);
}

void ParticleSystem::AddParticle() {
  const bool isCone = Shape == ParticleShape::Cone;
  const Vector2 direction = isCone ? Toward(Random(-Angle, Angle)) : Toward(Random(0, 360));
  // The square root spreads the particles evenly over the area.
  const float reach = Shape == ParticleShape::Point ? 0 : isCone ? Length : Radius;
  const float distance = std::sqrt(Random(0, 1)) * reach;
  const float life = Random(1 - Randomness, 1);
  const float speed = Random(1 - Randomness, 1);
  const float size = Random(1 - Randomness, 1);

  Particle particle{
      direction * distance, direction * (Speed * speed), 0, Lifetime * life, 0, StartSize * size, StartColor};
  if (UsesWorldSpace) {
    const Affine place = ToWorld();
    particle.Velocity = place(particle.At + particle.Velocity) - place(particle.At);
    particle.At = place(particle.At);
    particle.Size *= place.ScaleY();
  }
  _particles.push_back(particle);
}

Rect ParticleSystem::Bounds() const {
  if (_particles.empty()) return {};
  Vector2 low = _particles.front().At;
  Vector2 high = low;
  float largest = 0;
  for (const Particle& particle : _particles) {
    low = Vector2::Min(low, particle.At);
    high = Vector2::Max(high, particle.At);
    largest = std::max({largest, particle.Size.x, particle.Size.y});
  }
  largest *= std::max<float>(1, EndSize);
  const Rect bounds = Rect::MinMaxRect(low.x, low.y, high.x, high.y).Expand({largest, largest});
  return UsesWorldSpace ? bounds : ToWorld().BoundsOf(bounds);
}

void ParticleSystem::Draw(DrawList& list) {
  static const std::shared_ptr<const class Sprite> square = Sprite::Whole(Texture::White());
  const class Sprite& sprite = Sprite() != nullptr ? *Sprite() : *square;
  const Affine place = UsesWorldSpace ? Affine{} : ToWorld();
  for (const Particle& particle : _particles) {
    const float part = particle.Age / particle.Lifetime;
    const Color change = Color::Lerp(Color::White, EndColor, part);
    const Tint tint = TintOf(particle.First.RGBMultiplied(change).WithAlpha(change.a));
    const Vector2 size = particle.Size * (1 + (EndSize - 1) * part);
    const Vector2 x = Toward(particle.Angle);
    const Affine turned = place * Affine{x, Vector2::Perpendicular(x), particle.At};
    DrawSprite(list, sprite, turned, {-size.x / 2, -size.y / 2, size.x, size.y},
               IsGlowing ? tint.Glowing() : tint);
  }
}

}  // namespace kelpo
