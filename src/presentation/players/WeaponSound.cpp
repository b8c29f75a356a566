#include "presentation/players/WeaponSound.h"

#include <utility>

#include "match/players/Player.h"
#include "match/weapons/BaseWeapon.h"
#include "ui/events/GameViewEvents.h"

namespace kelpo {

WeaponSound::WeaponSound(const BaseWeapon& weapon, Handle<SceneObject> player, GameEventBus& events)
    : _weapon(weapon),
      _name(weapon.WeaponDef().Name + "_Attack"),
      _soundType(weapon.WeaponDef().SoundType),
      _player(player),
      _events(events),
      _source(IGameEventSoundLoop::NewSourceId()) {}

// A continuous sound that still goes on would be ended by this state.
void WeaponSound::TakeUp() {
  if (!_isFiring) Publish(true, State::None);
}

// Only a blow or an aim is interrupted; shots are heard to their end.
void WeaponSound::PutAway() {
  if (_state != State::Aim && !_weapon.IsBlowPutOff()) return;
  _state = State::Idle;
  _isFiring = false;
  Stop();
  Publish(true, State::None);  // earlier shots may still be reported
}

void WeaponSound::StopFiring() {
  if (std::exchange(_isFiring, false)) Publish(true, State::Idle);
}

void WeaponSound::Stop() { Publish(false, State::None); }

// Depending on the weapon's SoundType, the sound is started by each shot, or by the first one and goes on
// until the weapon is idle.
void WeaponSound::Update(bool hasShot, float seconds) {
  const State now = NextState(hasShot, seconds);
  if (std::exchange(_state, now) == now) return;
  if (now == State::Idle) {
    StopFiring();
  } else if (now != State::Fire) {
    if (!_isFiring) Publish(true, now);
  } else if (_soundType == 0 || (_soundType == 1 && !std::exchange(_isFiring, true))) {
    Publish(true, now);
  }
}

// A continuous shooting sound goes on for a moment after each shot, or it would start and stop with every
// one. The pause between shots alone can't be used for that: some weapons have none, others a longer one when
// their clip is empty, and the server reports some shots late, even after the player has stopped shooting.
WeaponSound::State WeaponSound::NextState(bool hasShot, float seconds) {
  _sinceShot = hasShot ? 0 : _sinceShot + seconds;
  if (hasShot) return State::Fire;
  const bool isUsed = _weapon.IsCurrent() && _weapon.Player->IsUsingWeapon() && !_weapon.Player->CannotAct();
  const float pause = static_cast<float>(_weapon.ShootDelay()) / 1000;
  if (_isFiring && _sinceShot < Mathf::Max(isUsed ? 0.35f : 0.15f, pause + 0.05f)) return State::Fire;
  if (!isUsed || !_weapon.CooldownDelay->IsInProgress()) return State::Idle;
  return _weapon.IsAimDelayInProgress ? State::Aim : State::Reload;
}

void WeaponSound::Publish(bool isStart, State state) {
  IGameEventSoundLoop loop{.SourceId = _source, .IsStart = isStart, .IsQueueTriggered = isStart};
  if (isStart) loop.Parameters = {{"WeaponState", static_cast<float>(state)}};
  _events.Publish(GameViewEventWeaponAttackLoop({_name}, {_player}, std::move(loop)));
}

}  // namespace kelpo
