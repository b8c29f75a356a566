#pragma once

#include <deque>
#include <map>
#include <string>

#include "entities/ListenerContext.h"
#include "match/Timer.h"
#include "match/players/Player.h"
#include "ui/events/GameEventBus.h"

namespace kelpo {

class PlayerView;
enum class StatusEffectType : std::int32_t;

// Publishes events for the sounds of a player; the sound map says which sound belongs to each.
class PlayerViewSounds final : public Entity, public IListener, public IManagedLifetime {
 public:
  using ModelType = Player;
  Property<Player*> Model{this, "Model"};
  Property<class PlayerView*> PlayerView{this, "PlayerView"};

  void Update();  // once per frame, after the player has moved

 private:
  // The values of the parameter "WeaponState" of a weapon's sound.
  enum class WeaponState { None, Idle, Aim, Reload, Fire };

  void OnStart() override;
  void OnFinish() override;
  void Rules(ListenerContext& context) override;

  void StopSounds();
  void UpdateFootsteps();
  void UpdateWeapon();
  void PublishNextState();
  void StopFiring();
  WeaponState NextWeaponState();
  void ChangeWeapon(int index);
  void PublishWeapon(bool isStart, WeaponState state);
  void PublishHealth(float health);
  void PublishStatusEffect(const CollectionEvent& event);

  template <typename TEvent>
  void Publish() const;  // publishes an event at the player's position

  GameEventBus* _events = nullptr;
  Handle<SceneObject> _source;
  int _weapon = -1;
  int _soundType = 0;
  std::string _weaponSound;
  std::uint64_t _weaponSource = 0;  // 0: none is playing
  WeaponState _weaponState = WeaponState::None;
  std::deque<WeaponState> _weaponStates;  // waiting to be published, one per frame
  bool _wasWeaponUsed = false;
  float _sinceShot = 0;    // seconds
  bool _isFiring = false;  // a continuous shooting sound is playing

  float _health = -1;
  bool _isHealthCritical = false;

  std::uint64_t _footsteps = IGameEventSoundLoop::NewSourceId();
  bool _isWalking = false;
  std::map<StatusEffectType, std::uint64_t> _effects;  // loops that only the local player hears
};

}  // namespace kelpo
