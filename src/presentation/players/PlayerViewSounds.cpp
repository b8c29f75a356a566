#include "presentation/players/PlayerViewSounds.h"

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
  rules(6, [](const Player& it) { return it.WeaponUsed; }).Do([this](const std::tuple<bool, int>& report) {
    _wasWeaponUsed = _wasWeaponUsed || PlayerView->IsNewShot(report);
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
  PublishWeapon(false, WeaponState::None);
}

// Stops the continuous sounds. Update can't do that when a player dies unseen: there are no more updates
// until the respawn.
void PlayerViewSounds::StopSounds() {
  if (std::exchange(_isWalking, false))
    _events->Publish(GameViewEventPlayerFootsteps({_source}, {.SourceId = _footsteps}));
  StopFiring();
}

void PlayerViewSounds::Update() {
  UpdateFootsteps();
  UpdateWeapon();
}

void PlayerViewSounds::UpdateFootsteps() {
  if (std::exchange(_isWalking, PlayerView->IsMoving()) == _isWalking) return;
  _events->Publish(GameViewEventPlayerFootsteps({_source}, {.SourceId = _footsteps, .IsStart = _isWalking}));
}

// Weapons

void PlayerViewSounds::StopFiring() {
  if (std::exchange(_isFiring, false)) PublishWeapon(true, WeaponState::Idle);
}

void PlayerViewSounds::ChangeWeapon(int index) {
  if (std::exchange(_weapon, index) >= 0 && PlayerView->IsCurrent())
    _events->Publish<GameViewEventWeaponChanged>();
  PublishNextState();  // an empty weapon is changed in the frame of its last shot
  StopFiring();
  PublishWeapon(false, WeaponState::None);
  const BaseWeapon* weapon = Model->CurrentWeapon();
  _weaponSource = weapon != nullptr ? IGameEventSoundLoop::NewSourceId() : 0;
  if (weapon == nullptr) return;
  _soundType = weapon->WeaponDef().SoundType;
  _weaponSound = weapon->WeaponDef().Name + "_Attack";
  _weaponState = WeaponState::Idle;
  _weaponStates.clear();
  _wasWeaponUsed = false;
  _sinceShot = Mathf::Infinity;  // no shot with this weapon yet
  PublishWeapon(true, WeaponState::None);
}

void PlayerViewSounds::PublishWeapon(bool isStart, WeaponState state) {
  if (_weaponSource == 0) return;
  IGameEventSoundLoop loop{.SourceId = _weaponSource, .IsStart = isStart, .IsQueueTriggered = isStart};
  if (isStart) loop.Parameters = {{"WeaponState", static_cast<float>(state)}};
  _events->Publish(GameViewEventWeaponAttackLoop({_weaponSound}, {_source}, std::move(loop)));
}

// A continuous shooting sound goes on for a moment after each shot, or it would start and stop with every
// one. The pause between shots alone can't be used for that: some weapons have none, others a longer one when
// their clip is empty, and the server reports some shots late, even after the player has stopped shooting.
PlayerViewSounds::WeaponState PlayerViewSounds::NextWeaponState() {
  _sinceShot += PlayerView->Time().Delta;
  if (std::exchange(_wasWeaponUsed, false)) {
    _sinceShot = 0;
    return WeaponState::Fire;
  }
  const BaseWeapon* weapon = Model->CurrentWeapon();
  if (weapon == nullptr) return WeaponState::None;
  const bool isUsing = Model->IsUsingWeapon() && !Model->CannotAct();
  const float pause = static_cast<float>(weapon->ShootDelay()) / 1000;
  if (_isFiring && _sinceShot < Mathf::Max(isUsing ? 0.35f : 0.15f, pause + 0.05f)) return WeaponState::Fire;
  if (!isUsing || !weapon->CooldownDelay->IsInProgress()) return WeaponState::Idle;
  return weapon->IsAimDelayInProgress ? WeaponState::Aim : WeaponState::Reload;
}

// Depending on _soundType, the sound is started by each shot, or by the first one and goes on until the
// weapon is idle.
void PlayerViewSounds::PublishNextState() {
  if (_weaponStates.empty()) return;
  const WeaponState state = _weaponStates.front();
  _weaponStates.pop_front();
  if (state == WeaponState::Fire) {
    if (_soundType == 0 || (_soundType == 1 && !_isFiring)) PublishWeapon(true, state);
    _isFiring = _isFiring || _soundType == 1;
  } else if (_isFiring == (state == WeaponState::Idle)) {
    PublishWeapon(true, state);
    _isFiring = false;
  }
}

void PlayerViewSounds::UpdateWeapon() {
  PublishNextState();
  const WeaponState now = NextWeaponState();
  if (std::exchange(_weaponState, now) != now && now != WeaponState::None) _weaponStates.push_back(now);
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
