#pragma once

#include <cstdint>
#include <string>

#include "engine/stage/Handle.h"
#include "ui/events/GameEventBus.h"

namespace kelpo {

class BaseWeapon;
class SceneObject;

// Publishes the events for the sound of one weapon of a player. It goes on when the player takes another
// weapon, so that each shot is heard to its end, also if the server reports it late.
class WeaponSound {
 public:
  // The sound follows `player`. The weapon and the bus must outlive this object.
  WeaponSound(const BaseWeapon& weapon, Handle<SceneObject> player, GameEventBus& events);

  const BaseWeapon& Weapon() const { return _weapon; }

  void TakeUp();                             // the player takes the weapon in their hands
  void PutAway();                            // the player has taken another one
  void Update(bool hasShot, float seconds);  // once per frame; `hasShot`: since the last frame
  void StopFiring();                         // ends a continuous sound
  void Stop();                               // fades out what is heard

 private:
  // The values of the parameter "WeaponState" of a weapon's sound.
  enum class State { None, Idle, Aim, Reload, Fire };

  State NextState(bool hasShot, float seconds);
  void Publish(bool isStart, State state);

  const BaseWeapon& _weapon;
  const std::string _name;  // of the sound
  const int _soundType;     // from the weapon's definition
  const Handle<SceneObject> _player;
  GameEventBus& _events;
  const std::uint64_t _source;
  State _state = State::Idle;
  float _sinceShot = 0;    // seconds
  bool _isFiring = false;  // a continuous shooting sound is playing
};

}  // namespace kelpo
