#include "match/players/Player.h"

#include <fmt/format.h>

#include <algorithm>
#include <limits>

#include "definitions/BaseDataFacade.h"
#include "definitions/CommonSettings.h"
#include "definitions/LevelDef.h"
#include "entities/Container.h"
#include "entities/ListenerContext.h"
#include "foundation/Color.h"
#include "foundation/TextFormat.h"
#include "match/NamedTimers.h"
#include "match/PhysicsHelpers.h"
#include "match/SharedBodyAspect.h"
#include "match/Timer.h"
#include "match/effects/StatusEffectHolder.h"
#include "match/enemies/Enemy.h"
#include "match/level/Collector.h"
#include "match/level/Pickup.h"
#include "match/perks/Trap.h"
#include "match/perks/Wall.h"
#include "match/players/Input.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"
#include "physics/QuibWorld.h"

namespace kelpo {
namespace {

const CommonSettings& Settings() { return *BaseDataFacade::Instance().CommonSettings; }

// Clamps a sum to the range of int: definitions may contain the largest integer for "no limit".
int Bounded(std::int64_t sum) {
  using Limits = std::numeric_limits<int>;
  return int(std::clamp<std::int64_t>(sum, Limits::min(), Limits::max()));
}

}  // namespace

// Lifetime

void Player::OnStart() {
  ServerState = &Create<PlayerState>();
  SharedBodyAspect->InitializeCircle(false, ServerPosition(), Radius);
  QuibBody& body = *SharedBodyAspect->Body;
  body.IsSensor = true;
  body.CollideWithDynamic = false;
  // Players pick up the pickups that they touch, and are hurt by traps.
  body.CanTouchFilter = [](const QuibBody&, const QuibBody& other) {
    return other.IsStatic() || BelongsTo<Pickup>(other) || BelongsTo<Trap>(other);
  };
  Reset();
  Disable();
}

void Player::OnFinish() {
  SharedBodyAspect->Finish();
  Destroy(ServerState);
}

void Player::OnStartClient() {
  ClientState = std::make_unique<PlayerState>();
  SharedBodyAspect->InitializeCircleClient(false, ClientState->Position, Radius);
  QuibBody& body = *SharedBodyAspect->BodyClient;
  body.IsSensor = true;
  body.NoticesDynamic = false;
  // A wall that the client still sees may be gone when the server makes the step.
  body.CanTouchFilter = [this](const QuibBody&, const QuibBody& other) {
    return !BelongsTo<Wall>(other) || !WillBeOver(*static_cast<const Wall*>(other.UserData)->Timer);
  };
  PredictionResolver->OnMismatch = [this](const auto& server, const auto& predictions) {
    CorrectPrediction(server, predictions);
  };
}

void Player::OnFinishClient() {
  SharedBodyAspect->FinishClient();
  ClientState = nullptr;
}

void Player::Rules(ListenerContext& context) {
  context.For(this)
      .On([](const Player& player) { return player.CurrentPerkAnimationTimer->IsFinished(); })
      .OfRuleName("Rule_Player_1")
      .WhenTrue([this] { FinishCasting(); });
  context.For(this)
      .On([](const Player& player) { return player.Profile->Input->ApplyPerk; })
      .OfRuleName("Rule_Player_2")
      .Called([this](const auto& cast) { StartCasting(std::get<0>(cast), std::get<1>(cast)); });
  context.For(this)
      .On([](const Player& player) { return player.PackTransferTimer->IsFinished(); })
      .OfRuleName("Rule_Player_3")
      .WhenTrue([this] { TransferOnePack(); });
  context.For(this)
      .On([](const Player& player) {
        const BaseWeapon* weapon = player.CurrentWeapon();
        return std::pair(player.IsUsingWeapon(),
                         weapon == nullptr ? 0 : weapon->WeaponDef().ZoomOutSizeOnAim);
      })
      .OfRuleName("Rule_Player_4")
      .BindToValue([this](const std::pair<bool, float>& use) {
        if (use.second > 0) ZoomCameraOut = use.first;
      });
  context.For(this)
      .On([](const Player& player) { return player.CurrentWeapon(); })
      .OfRuleName("Rule_Player_5")
      .BindToValue([this](const BaseWeapon*) {
        ZoomCameraOut = false;
        UpdateDamageMeasurement();
      });
  context.For(this)
      .On([](const Player& player) { return player.Profile->Input->IsGdInfoEnabled; })
      .OfRuleName("Rule_Player_6")
      .BindToValue([this](bool isEnabled) {
        SharedBodyAspect->Body->SendDebugInfo = isEnabled;
        UpdateDamageMeasurement();
      });
  context.For(this)
      .On([](const Player& player) { return player.Profile->Input->DebugDpsUpdateDelay; })
      .OfRuleName("Rule_Player_7")
      .BindToValue([this](float delay) { _damageReceived.UpdateDelay = _damageEmitted.UpdateDelay = delay; });
  context.For(this)
      .On([](const Player& player) { return player.RespawnTimer->IsFinished(); })
      .OfRuleName("Rule_Player_8")
      .WhenTrue([this] { GameState = PlayerGameState::WaitingForSpawn; });
  context.For(this)
      .On([](const Player& player) { return player.Profile->State == ProfileState::NotInGame; })
      .OfRuleName("Rule_Player_9")
      .WhenTrue([this] { Kill(nullptr); });
}

int Player::NetPlayerOwner() const {
  return Profile == nullptr || Profile->NetId == NetId{} ? -1 : Profile->NetId->Id;
}

// State

Vector2 Player::ServerPosition() const {
  return ServerState == nullptr ? Vector2() : ServerState->Position();
}

Vector2 Player::CurrentPosition() const {
  return ClientState == nullptr ? ServerPosition() : ClientState->Position();
}

Link<PlayerState> Player::CurrentStateToView() const {
  return Profile->IsCurrent() ? ClientState.get() : ServerState();
}

float Player::MaxHealth() const { return Profile == nullptr ? 0 : float(Profile->MaxHealth()); }

bool Player::CannotAct() const {
  return IsDead || !Enabled || IsImmobilizedBy(StatusEffectType::Freeze) ||
         IsImmobilizedBy(StatusEffectType::Stun);
}

bool Player::IsImmobilizedBy(StatusEffectType type) const {
  const StatusEffectBase* effect = StatusEffectHolder->Find(type);
  return effect != nullptr && effect->OwnerProfile != Profile;
}

// Enemies

int Player::MaxPassiveEnemies() const {
  const auto& settings = *Settings().Aggr;
  int others = 0;
  for (const class Profile* profile : *Profiles) {
    if (profile != Profile) others += profile->Aggression();
  }
  const float share = others < 1 ? 0 : float(Profile->Aggression()) / float(others);
  return Bounded(std::int64_t{Mathf::FloorToInt(settings.MaxPassiveEnemiesModifier * share)} +
                 settings.MaxPassiveEnemies + StatusEffectHolder->ExtraPassiveEnemies());
}

int Player::MaxAggressiveEnemies() const {
  return Bounded(std::int64_t{Settings().Aggr->MaxAggressiveEnemies} +
                 StatusEffectHolder->ExtraAggressiveEnemies());
}

Rect Player::ActiveBorder() const { return Rect::FromCenterSize(ServerPosition(), {14, 7}); }

Rect Player::EnemySpawnBorder() const {
  return Rect::FromCenterSize(ServerPosition(), Settings().EnemyBehaviour->EnemySpawnBorderSize);
}

Rect Player::EnemyAggrBorder() const {
  return Rect::FromCenterSize(ServerPosition() + Vector2{0, -0.5f}, {12, 6.25f});
}

void Player::ReaggrEnemiesWithinAggressionRadius() {
  for (Enemy* enemy : GetAll<Enemy>()) {
    if (AggressiveEnemies->Count() > MaxAggressiveEnemies()) return;
    if (!enemy->Enabled || enemy->IsDead) continue;
    if (Vector2::Distance(enemy->Position, ServerPosition()) < Settings().BaitPerk->ReaggrRadius)
      enemy->SetAggressiveTarget(*this);
  }
}

// Debugging

std::string Player::DebugText() {
  std::string text = fmt::format("HP: {}/{}\n", Health(), MaxHealth());
  text += FormatText("Speed: {0:0.##}\n", {SharedBodyAspect->Body->LinearVelocity().Magnitude()});
  if (AvailableCollector != nullptr) {
    const int packTimeMs = AvailableCollector->CollectorInfo().TransferPackLoadTimeMs;
    text += fmt::format("Kelpo speed: {}\n", Profile->KelpoSpeed() * float(packTimeMs) / 1000);
  }
  if (const float dps = _damageReceived.CalculateDps(); dps > 0)
    text += FormatText("DPS received: {0:0.#}\n", {dps});
  if (const float dps = _damageEmitted.CalculateDps(); dps > 0)
    text += FormatText("DPS emitted: {0:0.#}\n", {dps});
  if (StatusEffectHolder->StatusEffects->IsEmpty()) return text;
  text += "Perks: ";
  for (const StatusEffectBase* effect : *StatusEffectHolder->StatusEffects) {
    const std::chrono::duration<double> left = effect->DestroyTimer->Remained();
    text += fmt::format("{}({}); ", effect->Node->Metatype->ReadableName, left.count());
  }
  return text + "\n";
}

void Player::Draw(IDebugDrawer& drawer) {
  DrawCircle(drawer, Color::Lerp(Color::Orange, Color::Red, 0.5f), ServerPosition(), Radius);
  DrawCircle(drawer, Color::Orange, Position, Radius);
  DrawRect(drawer, Color::Red, ActiveBorder());
  DrawRect(drawer, Color::Black, EnemyAggrBorder());
  DrawRect(drawer, Color::Cyan, EnemySpawnBorder());

  const Vector2 direction = (ClientState == nullptr ? *ServerState : *ClientState).Direction;
  const auto& hammer = *Settings().HammerWeapon;
  DrawCircle(drawer, Color::Black, Position, Settings().Aggr->PlayerAggressionRadius);
  DrawCircle(drawer, Color::Red, Position + direction * hammer.DistanceToCenter, hammer.Radius);
}

}  // namespace kelpo
