#include "definitions/BaseDataFacade.h"
#include "definitions/PlayerDef.h"
#include "entities/Container.h"
#include "foundation/Vector2Extention.h"
#include "match/IKillAssistanceClient.h"
#include "match/SharedBodyAspect.h"
#include "match/Timer.h"
#include "match/effects/StatusEffectHolder.h"
#include "match/level/ActivityTracker.h"
#include "match/level/Arena.h"
#include "match/perks/Wall.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"
#include "physics/QuibBody.h"

// The part of Player that handles damage, death and respawning.
namespace kelpo {

void Player::Hurt(float damage, IKillAssistanceClient& source) {
  if (IsDead || StatusEffectHolder->IsActive(StatusEffectType::Shield)) return;
  damage *= Profile->Armor();
  if (SharedBodyAspect->Body->SendDebugInfo) _damageReceived.RecordDamage(damage);
  StopTransferringKelpos();
  DamageReceived.Call();
  Health = Mathf::MoveTowards(Health, 0, damage);
  if (Health <= 0) Kill(&source);
}

void Player::Kill(IKillAssistanceClient* killer) {
  if (IsDead) return;
  TrackDeath(FindCauseOfDeath(killer));
  if (Kelpos > 0) Arena->CreateKelposAt(ServerPosition(), Kelpos);
  Die();
}

// A status effect on the player, or another participant's wall around them, is blamed before the killer.
IKillAssistanceClient* Player::FindCauseOfDeath(IKillAssistanceClient* killer) const {
  for (StatusEffectBase* effect : *StatusEffectHolder->StatusEffects) return effect;
  for (Wall* wall : GetAll<Wall>()) {
    if (wall->CreatorProfile != Profile && wall->ContainsPoint(ServerPosition())) return wall;
  }
  return killer;
}

void Player::TrackDeath(IKillAssistanceClient* killer) {
  const class Profile* triggeredBy = killer == nullptr ? nullptr : killer->KillAssistTriggeredBy();
  if (triggeredBy == Profile) return;
  if (triggeredBy != nullptr) ActivityTracker->KillAssisted(*killer, *this);
  ActivityTracker->CreateDeathSignal(killer, *Profile);
}

void Player::OnDie() {
  Disable();
  RespawnTimer->Restart(std::chrono::milliseconds(BaseDataFacade::Instance().PlayerDef->PlayerSpawnDelayMs));
}

void Player::Disable() {
  IsDead = true;
  SharedBodyAspect->Body->Disable();
  if (Profile->Input != nullptr) Profile->Input->Clear();
  StatusEffectHolder->ClearAllEffects();
}

void Player::SpawnAt(Vector2 position) {
  constexpr int ShieldMs = 6000;
  position = ExtensionVector2::Round(position, 2);  // as the client will receive it
  StartPosition = position;
  Reset();  // not with the player's next input, which arrives late if the connection is bad
  GameState = PlayerGameState::Normal;
  IsDead = false;
  _clientLife = -1;  // so that the client's part is reset, even if Incarnation was set back
  if (Incarnation > 0) StatusEffectHolder->ApplyStatusEffect(*this, StatusEffectType::Shield, ShieldMs);
  ++Incarnation;
}

// Prepares the player for a new life on the server. The client does so in its next update: see ResetOnClient.
void Player::Reset() {
  ServerState->Reset();
  for (BaseWeapon* weapon : *Profile->Weapons) weapon->Reset(UpdateSide::Server);
  ServerState->Position = StartPosition;
  Kelpos = 0;
  Health = MaxHealth();
  for (BaseWeapon* weapon : *Profile->Weapons) weapon->Player = this;
  SharedBodyAspect->Body->Enable();
  Stop(*ServerState, *SharedBodyAspect->Body);
}

}  // namespace kelpo
