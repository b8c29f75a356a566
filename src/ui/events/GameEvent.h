#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <utility>

#include "engine/machine/OutsideServices.h"
#include "engine/stage/Handle.h"
#include "foundation/Object.h"
#include "foundation/Vector3.h"

namespace kelpo {

class SceneObject;

// Something that has happened, for whoever wants to know. Its class says what it is. Sounds and analytics
// choose by the full name of that class, which stands in their settings: no name may change.
class IGameEvent : public Object {
 protected:
  IGameEvent() = default;
};

// What an event can carry, for sounds and analytics that know nothing else of it.

struct IGameEventIdPostfix {
  std::string Postfix{};  // the end of the sound's name
};

struct IGameEventWithPosition {
  Vector3 Position{};  // where it is heard
};

struct IGameEventWithTransform {
  Handle<SceneObject> Transform{};  // what it is heard from, wherever that goes
};

struct IGameEventWithParams {
  ServiceValues Parameters{};  // what analytics reports
};

// A sound that goes on until an event of the same source ends it.
struct IGameEventSoundLoop {
  std::uint64_t SourceId = 0;     // from NewSourceId
  bool IsStart = false;           // or it stops
  bool IsQueueTriggered = false;  // lets a running one go on behind its cue
  std::map<std::string, float> Parameters{};

  static std::uint64_t NewSourceId();  // one that never was
};

// An event that carries some of these:
//
//     struct GameViewEventEnemyAttack final : GameEvent<IGameEventIdPostfix, IGameEventWithPosition> {
//       using GameEvent::GameEvent;
//     };
//     events.Publish(GameViewEventEnemyAttack({"Bite"}, {position}));
template <typename... Parts>
struct GameEvent : IGameEvent, Parts... {
  GameEvent() = default;
  explicit GameEvent(Parts... parts) : Parts(std::move(parts))... {}
};

}  // namespace kelpo
