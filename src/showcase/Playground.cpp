#include "showcase/Playground.h"

#include "engine/assets/Bundle.h"
#include "engine/sound/SoundEngine.h"
#include "engine/stage/ObjectTemplate.h"
#include "engine/stage/Transform.h"
#include "showcase/Ground.h"
#include "showcase/Zombie.h"

namespace kelpo {

SceneObject& Playground::Put(const std::string& what, Vector2 at) {
  SceneObject& object = Assets->Load<ObjectTemplate>(what)->Clone(_stage.ActiveScene().Root());
  object.Transform().SetPosition(at);
  return object;
}

void Playground::Play(const std::string& sound, SceneObject* from) {
  SoundEngine& engine = _stage.The<SoundEngine>();
  const auto event = engine.FindEvent(sound);
  if (event == nullptr) return;  // its bank is still on its way
  const auto playing = engine.Create(event);
  playing->Follow(from);
  playing->SetParameter("WeaponState", 4);  // a weapon fires when it gets its cue
  playing->Start();
  playing->TriggerCue();
  if (event->WaitsForCue) playing->Stop(false);
}

Zombie* Playground::NextZombie(Vector2 to, float reach) const {
  Zombie* next = nullptr;
  for (const auto& zombie : Zombies) {
    const float distance = Vector2::Distance(to, zombie->Owner().Transform().FlatPosition());
    if (!zombie->IsUp() || distance > reach) continue;
    next = zombie.Get();
    reach = distance;
  }
  return next;
}

Vector2 Playground::AnyPlace() {
  const Vector2 half = Ground->Plan->Half;
  const float x = std::uniform_real_distribution(-half.x, half.x)(_random);
  const float y = std::uniform_real_distribution(-half.y, half.y)(_random);
  return Ground->PlaceNear({x, y}, 0.5f);
}

}  // namespace kelpo
