#include "presentation/players/PlayerViewSounds.h"

#include <algorithm>

#include "definitions/BaseDataFacade.h"
#include "match/effects/StatusEffectHolder.h"
#include "match/players/Input.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"
#include "presentation/players/PlayerView.h"
#include "ui/events/GameViewEvents.h"

namespace kelpo {

template <typename TEvent>
void PlayerViewSounds::Publish() const {
  _events->Publish(TEvent({PlayerView->Place().Position()}));
}

void PlayerViewSounds::OnStart() {
  _events = &PlayerView->The<GameEventBus>();
  _source = &PlayerView->Object();
}

void PlayerViewSounds::Rules(ListenerContext& context) {
  const ViewRules rules(*this, context);
  rules(1, [](const Player& it) {
    return it.Profile->Input->CurrentWeapon();
  }).Do(&PlayerViewSounds::ChangeWeapon);
  rules(2, [](const Player& it) {
    return it.Profile->Input->ApplyPerk;
  }).Do(&PlayerViewSounds::Publish<GameViewEventPlayerTaunt>);
  rules(3, [](const Player& it) {
    return it.KelposCollected;
  }).Do(&PlayerViewSounds::Publish<GameViewEventPlayerKelpoCollected>);
  rules(4, [](const PlayerViewSounds& it) { return it.PlayerView->IsEnabled(); }).Do([this](bool isShown) {
    isShown ? Publish<GameViewEventPlayerSpawn>() : StopSounds();
  });
  rules(5, [](const PlayerViewSounds& it) {
    return it.PlayerView->DisableTimer->IsInProgress();
  }).Do([this](bool isFalling) {
    if (isFalling) Publish<GameViewEventPlayerDied>();
  });
  rules(7, [](const Player& it) { return it.CurrentWeapon()->IsEmpty(); }).Do([this](bool isEmpty) {
    if (isEmpty) Publish<GameViewEventPlayerNoAmmo>();
  });
  rules(8, [](const Player& it) {
    return it.DamageReceived;
  }).Do(&PlayerViewSounds::Publish<GameViewEventPlayerDamaged>);
  rules(9, [](const Player& it) { return it.Health(); }).Do(&PlayerViewSounds::PublishHealth);
  rules(10, [](const Player& it) {
    return it.StatusEffectHolder->StatusEffects();
  }).Do(&PlayerViewSounds::PublishStatusEffect);
}

void PlayerViewSounds::OnFinish() {
  for (const auto& [type, source] : _effects)
    _events->Publish(GameViewEventPlayerAffectLoop({}, {.SourceId = source}));
  StopSounds();
  for (WeaponSound& sound : _weaponSounds) sound.Stop();
}

// Stops the continuous sounds. Update can't do that when a player dies unseen: there are no more updates
// until the respawn.
void PlayerViewSounds::StopSounds() {
  if (std::exchange(_isWalking, false))
    _events->Publish(GameViewEventPlayerFootsteps({_source}, {.SourceId = _footsteps}));
  for (WeaponSound& sound : _weaponSounds) sound.StopFiring();
}

void PlayerViewSounds::Update(const std::vector<const BaseWeapon*>& shots) {
  UpdateFootsteps();
  for (WeaponSound& sound : _weaponSounds)
    sound.Update(std::ranges::count(shots, &sound.Weapon()) > 0, PlayerView->Time().Delta);
}

void PlayerViewSounds::UpdateFootsteps() {
  if (std::exchange(_isWalking, PlayerView->IsMoving()) == _isWalking) return;
  _events->Publish(GameViewEventPlayerFootsteps({_source}, {.SourceId = _footsteps, .IsStart = _isWalking}));
}

void PlayerViewSounds::ChangeWeapon(int index) {
  if (std::exchange(_weapon, index) >= 0 && PlayerView->IsCurrent())
    _events->Publish<GameViewEventWeaponChanged>();
  for (WeaponSound& sound : _weaponSounds) {
    if (!sound.Weapon().IsCurrent()) sound.PutAway();
  }
  if (const BaseWeapon* weapon = Model->CurrentWeapon()) SoundOf(*weapon).TakeUp();
}

WeaponSound& PlayerViewSounds::SoundOf(const BaseWeapon& weapon) {
  const auto known = std::ranges::find(_weaponSounds, &weapon, [](const auto& it) { return &it.Weapon(); });
  return known != _weaponSounds.end() ? *known : _weaponSounds.emplace_back(weapon, _source, *_events);
}

// Health and status effects

void PlayerViewSounds::PublishHealth(float health) {
  constexpr float Critical = 0.2f;
  const float before = std::exchange(_health, health);
  if (health > before) {
    _isHealthCritical = false;
  } else if (health >= Critical * Model->MaxHealth()) {
    Publish<GameViewEventPlayerDamaged>();
  } else if (!std::exchange(_isHealthCritical, true)) {
    Publish<GameViewEventPlayerLowHP>();
  }
}

void PlayerViewSounds::PublishStatusEffect(const CollectionEvent& event) {
  if (event.Change == CollectionChange::Cleared) return;
  const auto type = event.Key.As<StatusEffectType>();
  const StatusEffectDef& def = BaseDataFacade::Instance().StatusEffectDefs[type];
  const bool isOn = event.Change == CollectionChange::Added;
  const auto publish = [this]<typename TEvent>(std::type_identity<TEvent>, const String& sound) {
    if (!sound.empty()) _events->Publish(TEvent({sound}, {_source}));
  };
  if (isOn) {
    publish(std::type_identity<GameViewEventPlayerAffectActivate>(), def.ActivateSound);
    publish(std::type_identity<GameViewEventPlayerAffectReaction>(), def.AvatarSound);
  } else {
    publish(std::type_identity<GameViewEventPlayerAffectDeactivate>(), def.DeactivateSound);
  }
  if (!PlayerView->IsCurrent() || def.OnPlayerSound.empty()) return;
  const auto [source, isNew] = _effects.try_emplace(type, 0);
  if (isNew) source->second = IGameEventSoundLoop::NewSourceId();
  _events->Publish(
      GameViewEventPlayerAffectLoop({def.OnPlayerSound}, {.SourceId = source->second, .IsStart = isOn}));
}

}  // namespace kelpo
