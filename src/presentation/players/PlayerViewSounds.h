#pragma once

#include <deque>
#include <map>
#include <vector>

#include "entities/ListenerContext.h"
#include "match/Timer.h"
#include "match/players/Player.h"
#include "presentation/players/WeaponSound.h"

namespace kelpo {

class PlayerView;
enum class StatusEffectType : std::int32_t;

// Publishes events for the sounds of a player; the sound map says which sound belongs to each.
class PlayerViewSounds final : public Entity, public IListener, public IManagedLifetime {
 public:
  using ModelType = Player;
  Property<Player*> Model{this, "Model"};
  Property<class PlayerView*> PlayerView{this, "PlayerView"};

  // Call it once per frame, after the player has moved. `shots` are the weapons that were used since the last
  // frame.
  void Update(const std::vector<const BaseWeapon*>& shots);

 private:
  void OnStart() override;
  void OnFinish() override;
  void Rules(ListenerContext& context) override;

  void StopSounds();
  void UpdateFootsteps();
  void ChangeWeapon(int index);
  WeaponSound& SoundOf(const BaseWeapon& weapon);
  void PublishHealth(float health);
  void PublishStatusEffect(const CollectionEvent& event);

  template <typename TEvent>
  void Publish() const;  // publishes an event at the player's position

  GameEventBus* _events = nullptr;
  Handle<SceneObject> _source;
  int _weapon = -1;
  std::deque<WeaponSound> _weaponSounds;  // of all weapons that the player has held

  float _health = -1;
  bool _isHealthCritical = false;

  std::uint64_t _footsteps = IGameEventSoundLoop::NewSourceId();
  bool _isWalking = false;
  std::map<StatusEffectType, std::uint64_t> _effects;  // loops that only the local player hears
};

}  // namespace kelpo
