#include "showcase/Hero.h"

#include "engine/stage/Clock.h"
#include "engine/stage/SceneObject.h"
#include "engine/stage/Transform.h"
#include "showcase/Ground.h"
#include "showcase/Playground.h"
#include "showcase/Shot.h"
#include "showcase/Zombie.h"

namespace kelpo {

namespace {

constexpr float Radius = 0.3f;
constexpr float Reach = 5;
constexpr Vector2 Gun{0, 0.38f};  // how high it is held

}  // namespace

void Hero::OnWake() {
  Owner().Stage().The<Playground>().Player = this;
  Front->Data = Model->Front;
  Back->Data = Model->Back;
  Dress();
  Turn(_looks);
}

void Hero::Dress() {
  for (const auto& side : {Front(), Back()}) {
    Skeleton& skeleton = side->Skeleton();
    skeleton.SetSkin(Skin());
    skeleton.SetUp();
  }
  Front->Skeleton().SetAttachment("front_range", "pistol_side");
  Front->Skeleton().SetAttachment("backpack", "schoolbag_front");
  Back->Skeleton().SetAttachment("back_range", "pistol_up");
  Back->Skeleton().SetAttachment("backpack", "schoolbag_back");
}

void Hero::OnUpdate() {
  const float seconds = Time().Delta;
  _untilShot -= seconds;
  Walk(seconds);

  if (!IsShooting) return;
  const Vector2 at = Owner().Transform().FlatPosition();
  const Zombie* target = Owner().Stage().The<Playground>().NextZombie(at, Reach);
  ShootAt(target != nullptr ? target->Middle() : at + Gun + _looks);
}

void Hero::Walk(float seconds) {
  Playground& playground = Owner().Stage().The<Playground>();
  const bool isWalking = Way.Magnitude() > 0.05f;
  Play(0, isWalking ? "run" : "idle", true, isWalking ? Way.Magnitude() : 1);
  if (!isWalking) return Dust->Stop();

  Transform& transform = Owner().Transform();
  const Vector2 at = transform.FlatPosition() + Way * (Speed * seconds);
  transform.SetPosition(playground.Ground->PlaceNear(at, Radius));
  if (_untilShot < -0.3f) Turn(Way);
  if (!Dust->IsPlaying()) Dust->Play();
}

void Hero::Turn(Vector2 direction) {
  _looks = direction.Normalized();
  const bool isAway = _looks.y > 0.7f;
  Front->Owner().SetActive(!isAway);
  Back->Owner().SetActive(isAway);
  if (_looks.x == 0) return;
  Front->Skeleton().Scale.x = _looks.x < 0 ? -1 : 1;
  Back->Skeleton().Scale.x = -Front->Skeleton().Scale.x;  // drawn as seen from the other side
}

void Hero::ShootAt(Vector2 point) {
  if (_untilShot > 0) return;
  _untilShot = 0.3f;
  const Vector2 hand = Owner().Transform().FlatPosition() + Gun;
  Turn(point - hand);
  Play(1, "range_shoot", false);

  Playground& playground = Owner().Stage().The<Playground>();
  playground.Put("shot", hand + _looks * 0.45f).Get<Shot>()->Direction = _looks;
  playground.Play("event:/Weapons/Pistol_Attack", &Owner());
}

void Hero::Hurt() { Play(1, "damage", false); }

// One that plays in a loop goes on; any other begins anew.
void Hero::Play(int track, std::string_view animation, bool isLooping, float pace) {
  for (const auto& side : {Front(), Back()}) {
    AnimationState& state = side->State();
    auto current = state.Current(track);
    const bool goesOn = isLooping && current != nullptr && current->Shows(animation);
    if (!goesOn) current = state.Set(track, animation, isLooping);
    current->TimeScale = pace;
    if (!isLooping) state.AddEmpty(track, 0.15f);
  }
}

}  // namespace kelpo
