#include "showcase/Follower.h"

#include <cmath>

#include "engine/picture/Camera.h"
#include "engine/stage/Clock.h"
#include "engine/stage/SceneObject.h"
#include "engine/stage/Transform.h"
#include "showcase/Ground.h"
#include "showcase/Hero.h"
#include "showcase/Playground.h"

namespace kelpo {

void Follower::OnLateUpdate() {
  const Playground& playground = Owner().Stage().The<Playground>();
  Transform& transform = Owner().Transform();
  const auto at = transform.FlatPosition();
  const auto hero = playground.Player->Owner().Transform().FlatPosition();
  const Vector2 wanted = Vector2::Lerp(at, hero + Vector2{0, 0.5f}, 1 - std::exp(-5 * Time().Delta));
  const Vector2 view = Owner().Get<Camera>()->Area().Size() / 2;
  const Vector2 room = Vector2::Max(playground.Ground->Plan->Half - view, {});
  transform.SetPosition(Vector2::Max(-room, Vector2::Min(wanted, room)));
}

}  // namespace kelpo
