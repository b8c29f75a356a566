#pragma once

#include <string>

#include "engine/picture/ParticleSystem.h"
#include "engine/skeleton/SkeletonAnimation.h"
#include "engine/stage/Component.h"
#include "showcase/HeroModel.h"

namespace kelpo {

// The one that the player moves. It shows its front or its back, as it walks or aims.
class Hero final : public Component {
 public:
  Field<std::shared_ptr<const HeroModel>> Model{this, "Model"};
  Field<std::string> Skin{this, "Skin", "Kid", &Hero::Dress};
  Field<Handle<SkeletonAnimation>> Front{this, "Front"};
  Field<Handle<SkeletonAnimation>> Back{this, "Back"};
  Field<Handle<ParticleSystem>> Dust{this, "Dust"};
  Field<float> Speed{this, "Speed", 2.4f};

  Vector2 Way;              // where it walks to, up to 1 long
  bool IsShooting = false;  // at whoever is next

  void ShootAt(Vector2 point);  // unless it has just done so
  void Hurt();

 private:
  void OnWake() override;
  void OnUpdate() override;
  void Dress();
  void Walk(float seconds);
  void Turn(Vector2 direction);
  void Play(int track, std::string_view animation, bool isLooping, float pace = 1);

  Vector2 _looks{1, 0};
  float _untilShot = 0;
};

}  // namespace kelpo
