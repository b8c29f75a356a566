#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <utility>

#include "engine/device/ExternalServices.h"
#include "engine/stage/Handle.h"
#include "foundation/Object.h"
#include "foundation/Vector3.h"

namespace kelpo {

class SceneObject;

// Something that has happened in the game. Its class says what. Sounds and analytics refer to events by the
// full name of the class, which stands in their settings, so these names must not change.
class IGameEvent : public Object {
 protected:
  IGameEvent() = default;
};

// The parts that an event can have. Sounds and analytics use them without knowing the event's class.

struct IGameEventIdPostfix {
  std::string Postfix{};  // appended to the sound's name
};

struct IGameEventWithPosition {
  Vector3 Position{};  // where it is heard
};

struct IGameEventWithTransform {
  Handle<SceneObject> Transform{};  // the object that the sound follows
};

struct IGameEventWithParams {
  ServiceValues Parameters{};  // what analytics reports
};

// A looping sound, which goes on until an event of the same source stops it.
struct IGameEventSoundLoop {
  std::uint64_t SourceId = 0;     // from NewSourceId
  bool IsStart = false;           // false: stops the sound
  bool IsQueueTriggered = false;  // triggers the cue of the running sound
  std::map<std::string, float> Parameters{};

  static std::uint64_t NewSourceId();  // returns an unused id
};

// An event with some of these parts:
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
