#include "showcase/Zombie.h"

#include "engine/stage/Clock.h"
#include "engine/stage/SceneObject.h"
#include "engine/stage/Transform.h"
#include "showcase/Ground.h"
#include "showcase/Hero.h"
#include "showcase/Playground.h"

namespace kelpo {

namespace {

constexpr float Sight = 3.5f;
constexpr float Arm = 0.7f;

}  // namespace

void Zombie::OnStart() {
  Owner().Stage().The<Playground>().Zombies.emplace_back(this);
  Run(Appear());
}

AnimationState& Zombie::State() const { return Owner().Get<SkeletonAnimation>()->State(); }

Vector2 Zombie::Middle() const { return Owner().Transform().FlatPosition() + Vector2{0, 0.4f}; }

Coroutine Zombie::Appear() {
  _health = Health;
  _goal = Owner().Transform().FlatPosition();
  State().Set(0, "appear", false);
  State().Add(0, "walk1", true);
  co_yield 0.7f;
  _isUp = true;
}

Coroutine Zombie::Fall() {
  Playground& playground = Owner().Stage().The<Playground>();
  _isUp = false;
  State().Clear(1);
  State().Set(0, "death", false);
  playground.Put("burst", Middle());
  co_yield 0.5f;
  playground.Put("kelpo", Owner().Transform().FlatPosition());
  co_yield 2.5f;
  Owner().Transform().SetPosition(playground.AnyPlace());
  Run(Appear());
}

void Zombie::TakeHit() {
  Owner().Stage().The<Playground>().Play("event:/Zombies/ZombieAttack", &Owner());
  if (--_health <= 0) return Run(Fall());
  State().Set(1, "damage", false);
  State().AddEmpty(1, 0.1f);
}

Vector2 Zombie::Goal() {
  const Vector2 at = Owner().Transform().FlatPosition();
  Playground& playground = Owner().Stage().The<Playground>();
  const auto hero = playground.Player->Owner().Transform().FlatPosition();
  if (Vector2::Distance(at, hero) < Sight) return hero;
  if (Vector2::Distance(at, _goal) < 0.3f) _goal = playground.AnyPlace();
  return _goal;
}

void Zombie::OnUpdate() {
  if (!_isUp) return;
  Playground& playground = Owner().Stage().The<Playground>();
  const Vector2 at = Owner().Transform().FlatPosition();
  const Vector2 way = Goal() - at;
  _untilAttack -= Time().Delta;
  if (way.Magnitude() < Arm) return Attack();

  Vector2 step = way.Normalized();
  for (const auto& other : playground.Zombies) {  // they keep off each other
    const Vector2 apart = at - other->Owner().Transform().FlatPosition();
    if (!(other == this) && apart.Magnitude() < 0.7f) step += apart.Normalized() * 0.8f;
  }
  const Vector2 wanted = at + step * (Speed * Time().Delta);
  const Vector2 next = playground.Ground->PlaceNear(wanted, 0.3f);
  if (Vector2::Distance(next, at) < Vector2::Distance(wanted, at) / 4) _goal = at;  // stuck: elsewhere
  Owner().Transform().SetPosition(next);
  Owner().Get<SkeletonAnimation>()->Skeleton().Scale.x = way.x < 0 ? -1 : 1;
}

void Zombie::Attack() {
  if (_untilAttack > 0) return;
  _untilAttack = 1.2f;
  State().Set(1, "attack", false);
  State().AddEmpty(1, 0.1f);
  Owner().Stage().The<Playground>().Player->Hurt();
}

}  // namespace kelpo
