#include "showcase/Shot.h"

#include "engine/skeleton/SkeletonAnimation.h"
#include "engine/stage/Clock.h"
#include "engine/stage/SceneObject.h"
#include "engine/stage/Transform.h"
#include "showcase/Ground.h"
#include "showcase/Hero.h"
#include "showcase/Playground.h"
#include "showcase/Zombie.h"

namespace kelpo {

void Shot::OnUpdate() {
  constexpr float Speed = 8, Reach = 5;
  Transform& transform = Owner().Transform();
  const Vector2 at = transform.FlatPosition() + Direction * (Speed * Time().Delta);
  transform.SetPosition(at);
  transform.LocalAngles = {0, 0, Mathf::Atan2(Direction.y, Direction.x) * Mathf::Rad2Deg};

  Playground& playground = Owner().Stage().The<Playground>();
  if (Zombie* zombie = playground.NextZombie(at - Vector2{0, 0.4f}, 0.4f)) {
    zombie->TakeHit();
    return Burst();
  }
  _flown += Speed * Time().Delta;
  if (_flown > Reach || !playground.Ground->IsFree(at - Vector2{0, 0.4f})) Burst();
}

void Shot::Burst() {
  SetEnabled(false);
  const auto entry = Owner().Get<SkeletonAnimation>()->State().Set(0, "hit", false);
  entry->Completed = [object = Handle<SceneObject>(&Owner())] {
    if (object) object->Destroy();
  };
}

void Kelpo::OnUpdate() {
  Playground& playground = Owner().Stage().The<Playground>();
  const auto hero = playground.Player->Owner().Transform().FlatPosition();
  if (_isTaken || Vector2::Distance(hero, Owner().Transform().FlatPosition()) > 0.6f) return;
  _isTaken = true;
  playground.Play("event:/Pickups/Kelpo");
  playground.TakeKelpo();
  Run(Vanish());
}

Coroutine Kelpo::Vanish() {
  Owner().Get<SkeletonAnimation>()->State().Set(0, "disappear", false);
  co_yield 0.2f;
  Owner().Destroy();
}

void Fleeting::OnStart() {
  Run([](float seconds, SceneObject& object) -> Coroutine {
    co_yield seconds;
    object.Destroy();
  }(Seconds, Owner()));
}

}  // namespace kelpo
