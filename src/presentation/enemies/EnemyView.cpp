#include "presentation/enemies/EnemyView.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "definitions/EnemySettings.h"
#include "definitions/EnemyViewDef.h"
#include "foundation/LogManager.h"
#include "foundation/Rnd.h"
#include "match/effects/StatusEffectHolder.h"
#include "match/players/Player.h"
#include "physics/QuibWorld.h"
#include "ui/events/GameEventBus.h"
#include "ui/events/GameViewEvents.h"

namespace kelpo {
namespace {

constexpr PaintingEffect::EffectInfo Hit{1, {1, 1, 1, 0.6f}, Color::White};

// Definitions needn't name the animations if these have the usual names.
const EnemyViewDef::EnemyAnimations& AnimationsOf(const EnemySubType& kind) {
  static const EnemyViewDef::EnemyAnimations Usual;
  const auto& own = kind.EnemyViewDef().Animations;
  return own.has_value() ? *own : Usual;
}

// The names of the skins that it may have. Unknown ones are left out, as they would make it invisible.
std::vector<std::string> SkinsOf(const EnemySubType& kind, const SkeletonData& body) {
  std::vector<std::string> skins;
  for (const String& name : kind.ViewSkinNames) {
    if (body.FindSkin(name) != nullptr) {
      skins.push_back(name);
    } else {
      Error(LogOf<EnemyView>(), fmt::format("{}: there is no skin \"{}\" in {}", kind.Name, name, body.Name));
    }
  }
  if (!skins.empty()) return skins;
  for (const auto& skin : body.Skins) {
    if (skin->Name() != "default") skins.push_back(skin->Name());
  }
  return skins;
}

// A place to the left or right of a victim; a different one for each number.
Vector2 SideOf(std::uint64_t number) {
  const auto spread = [&](float step) { return Mathf::Repeat(step * static_cast<float>(number % 1000), 1); };
  const float x = 0.8f * spread(0.755f) - 0.4f;
  return {x + 0.5f * Mathf::Sign(x), Mathf::Lerp(-0.15f, 0.5f, spread(0.57f))};
}

}  // namespace

void EnemyView::OnStart() {
  const EnemyViewDef& looks = Kind->EnemyViewDef();
  Dress(*Body, looks.BodySkeleton());
  Body->Owner().Transform().LocalScale = {looks.Scale, looks.Scale, 1};
  if (looks.HasAttackEffectRig) Dress(*Attack, looks.AttackSkeleton());

  const std::vector<std::string> skins = SkinsOf(*Kind, Body->Body().Data());
  if (!skins.empty()) Body->Owner().Get<SkeletonAnimation>()->Skin = Rnd->GetAny(skins);
}

void EnemyView::Rules(ListenerContext& context) {
  const ViewRules rules(*this, context);
  rules(1, [](const EnemyView& it) { return it.Model(); }).Do(&EnemyView::OnModelChanged);
  rules(2, [](const Enemy& it) {
    return it.StatusEffectHolder->StatusEffects();
  }).Do(&EnemyView::ShowStatusEffect);
  rules(3, [](const Enemy& it) { return it.AttackPerformed; }).Do(&EnemyView::ShowAttack);
  rules(4, [](const Enemy& it) { return it.DamageReceived; }).Do(&EnemyView::ShowDamage);
  rules(5, [](const Enemy& it) { return it.State == EnemyState::Dying; }).Do([this](bool isDying) {
    if (isDying) Die();
  });
  rules(6, [](const EnemyView& it) {
    return it.Model() == nullptr || it.Model->IsDead;
  }).Do(&EnemyView::ShowLife);
  rules(7, [](const Enemy& it) { return it.TargetPlayer(); }).Do([this](const Player* target) {
    if (target != nullptr) Body->PlayOnce(AnimationsOf(*Kind).Aggr, 1);
  });
  rules(8, [](const Enemy& it) { return it.Health(); }).Do(&EnemyView::ShowStrikeBack);
  rules(9, [](const Enemy& it) { return it.Health <= 0; }).Do([this](bool isKilled) {
    if (isKilled) CancelStrike();
  });
}

// Life and death

void EnemyView::OnModelChanged(const Enemy* enemy) {
  if (enemy == nullptr) return;
  _movement.emplace(Place()).SetStart(enemy->Position);
}

void EnemyView::ShowLife(bool isDead) {
  if (!isDead) return Appear();
  PublishVoice(false);
  DamageReceivedTimer->Stop();
  if (BurningEffect != nullptr) BurningEffect->DestroySelf();
  Body->Reset();
  Attack->Reset();
  Object().SetActive(false);
}

void EnemyView::Appear() {
  Object().SetActive(true);
  Attack->Owner().SetActive(false);
  _walk = nullptr;
  _lastPlace.reset();
  PublishVoice(true);
  Body->PlayOnce("appear", 2);
}

// Black zombies have an animation for this. All others disappear in a puff of smoke.
void EnemyView::Die() {
  const EnemyViewDef& looks = Kind->EnemyViewDef();
  The<GameEventBus>().Publish(GameViewEventEnemyDeath({looks.DeathSound}, {Place().Position()}));
  Painting->TurnOff(PaintingEffect::Frozen);
  if (Kind->Name != "Skill-Black") return Explode();
  Body->PlayOnce(AnimationsOf(*Kind).Death, 2, 0, false);
}

// The smoke covers the zombie, which disappears before the smoke does.
void EnemyView::Explode() {
  Explosions->GetOrCreate<EnemyExplosionView>([this](EnemyExplosionView& it) {
    const float size = Kind->EnemyViewDef().Scale;
    it.Place().SetPosition(Body->Owner().Transform().Position() - Vector3{0, 0.1f, 0});
    it.Place().LocalScale = {size, size, 1};
  });
}

// Every frame

void EnemyView::OnUpdate() {
  if (Model == nullptr || Time().Delta == 0) return;
  _movement->Update(*Model, Model->Position, Model->Velocity);
  const bool canMove = !_lastPlace || (Model->State != EnemyState::Dying && !Model->CannotAct());
  const float speed = SeenVelocity().Magnitude();
  if (canMove) StepAside();
  const Vector2 velocity = SeenVelocity();
  if (canMove) Face(velocity, speed);
  MoveLegs(velocity.Magnitude());
  HoldStrike();
  _lastPlace = Body->Owner().Transform().FlatPosition();
}

// Since the last frame.
Vector2 EnemyView::SeenVelocity() const {
  const Vector2 place = Body->Owner().Transform().FlatPosition();
  return (place - _lastPlace.value_or(place)) / Time().Delta;
}

// In the match, enemies can stand inside each other and inside their victim. So each is drawn a little to one
// side, and beside a victim that is close: otherwise the player would be hidden, and nobody could see how
// many enemies there are. From farther away the shift stays small, so that players aim at the right place.
void EnemyView::StepAside() {
  constexpr float AmongOthers = 0.3f, Far = 0.8f, Near = 0.35f, LeapSpeed = 2.5f;
  const Vector2 way = WayToVictim(), leap = Leap(way);
  const float size = Model->Radius() / Player::Radius;
  const float nearness = Mathf::Clamp01((Far - way.Magnitude() / size) / (Far - Near));
  const Vector2 place = Vector2::Lerp(Beside(leap, AmongOthers), Beside(way, size), nearness);
  // Far from a victim, it moves aside only while it walks.
  const float speed = leap != Vector2() ? LeapSpeed : (Model->Velocity->Magnitude() + nearness) / 2;
  Transform& body = Body->Owner().Transform();
  body.LocalPosition =
      _lastPlace ? Vector3::MoveTowards(body.LocalPosition, place, speed * Time().Delta) : place;
  Attack->Owner().Transform().LocalPosition = body.LocalPosition();
}

// Players see themselves ahead of the match. Those who run away would lose health to an enemy that doesn't
// seem to reach them, so it leaps at them while it strikes.
Vector2 EnemyView::Leap(Vector2 way) const {
  constexpr float Farthest = 0.8f;
  if (!IsStriking()) return {};
  const float missing = way.Magnitude() - Model->Range() - Model->Radius();
  return way.Normalized() * Mathf::Clamp(missing, 0.0f, Farthest);
}

bool EnemyView::IsStriking() const {
  return Model->TargetPlayer != nullptr && Body->Plays(AnimationsOf(*Kind).Attack, 1);
}

// Its attack hasn't done its damage yet. Until then, hits don't stop it, and it doesn't strike back.
bool EnemyView::IsAboutToStrike() const {
  if (!IsStriking()) return false;
  const Figure::Entry attack = Body->GetCurrent(1);
  return attack->Time < Kind->EnemyViewDef().HitDelayRatio * attack->Duration();
}

float EnemyView::DistanceTo(Vector2 point) const {
  const Vector2 way = (point - Place().FlatPosition() - Shift()) / Kind->EnemyViewDef().Scale;
  return Mathf::Max(Mathf::Abs(way.x) / 0.35f, Mathf::Abs(way.y - 0.5f) / 0.6f);
}

// The way from the view's position to the victim; a long one if there is none.
Vector2 EnemyView::WayToVictim() const {
  const Player* victim = Model->TargetPlayer;
  if (victim == nullptr) return {100, 0};
  return victim->CurrentStateToView()->Position - Place().FlatPosition();
}

// This enemy's own place beside whatever is at the end of `way`, or another place if an obstacle is there. If
// there are obstacles everywhere, it stays where it is in the match.
Vector2 EnemyView::Beside(Vector2 way, float distance) const {
  constexpr std::uint64_t Attempts = 8;
  constexpr std::uint64_t Step = 47;  // large, or the next attempt would be the place of another enemy
  constexpr float Feet = 0.2f;
  for (std::uint64_t i = 0; i < Attempts; ++i) {
    const Vector2 place = way + SideOf(_voice + i * Step) * distance;
    const Vector2 at = Place().FlatPosition() + place;
    if (World->QueryCircle(at, Feet, QuibWorld::FilterDynamic).empty()) return place;
  }
  return {};
}

// Faces the way that it is seen to go, or its victim while it stands or strikes. If that is almost straight
// up or down, it keeps its side. It turns gradually unless it strikes, as zombies in a crowd push each other
// to and fro. `speed` leaves out its steps aside: while it pushes against a wall, these lead left and right.
void EnemyView::Face(Vector2 velocity, float speed) {
  constexpr float Slow = 0.6f, Pace = 9, Straight = 0.5f;
  const bool isWalking = Model->State == EnemyState::Walk && speed > Slow && !IsStriking();
  const Vector2 ahead = Model->TargetPlayer != nullptr ? WayToVictim() - Shift() : Model->Direction();
  const float side = (isWalking ? velocity : ahead).Normalized().x;
  _side = !_lastPlace || IsStriking() ? side : Mathf::Lerp(_side, side, Pace * Time().Delta);
  Transform& body = Body->Owner().Transform();
  const Vector3 scale = body.LocalScale;
  if (_side * Mathf::Sign(scale.x) < -Straight) body.LocalScale = {-scale.x, scale.y, 1};
}

// The legs keep pace with the speed that is seen. They stop when the zombie also stands in the match.
void EnemyView::MoveLegs(float speed) {
  constexpr float Slow = 0.1f;
  if (speed > Slow || Model->Velocity() != Vector2::Zero) return Walk(speed);
  if (Model->TargetPlayer == nullptr) return Body->SwitchTo(AnimationsOf(*Kind).Idle, 0);
  Body->Stop(0, 0);
}

void EnemyView::Walk(float speed) {
  const auto& animations = AnimationsOf(*Kind);
  if (_walk == nullptr)
    _walk = animations.Walks.empty() ? &animations.SlowWalk : &Rnd->GetAny(animations.Walks);
  const bool isCalm = Model->TargetPlayer == nullptr || Body->Plays(animations.Aggr, 1);
  const String& walk = isCalm && Body->Has(animations.SlowWalk) ? animations.SlowWalk : *_walk;
  Body->SwitchTo(walk, 0, speed / Body->StepSpeed(walk, Kind->EnemyViewDef().WalkReferenceSpeed));
}

// Attacks, damage and status effects

void EnemyView::ShowAttack() {
  const String& attack = AnimationsOf(*Kind).Attack;
  const float atMost = static_cast<float>(Model->AttackDelay()) / 1000;
  The<GameEventBus>().Publish(
      GameViewEventEnemyAttack({Kind->EnemyViewDef().AttackSound}, {Place().Position()}));
  Body->PlayOnce(attack, 1, atMost);
  ShowReach(attack, atMost);
}

// Plays the animation on the ground, as large as the enemy's range.
void EnemyView::ShowReach(const String& animation, float atMost) {
  if (!Attack->IsDressed()) return;
  const float radius = Kind->EnemyViewDef().AoeEffectRadius;
  const float size = radius > 0 ? (Model->Range() + Model->Radius() + Player::Radius) / radius : 1;
  Attack->Owner().Transform().LocalScale = {size, size, 1};
  Attack->Owner().SetActive(true);
  Attack->PlayOnce(animation, 1, atMost, false);
}

// Hits by the local player are reported twice, by this client's bullets and by the server. The server's
// reports are ignored.
void EnemyView::ShowDamage(const std::tuple<bool, int>& hit) {
  const auto [isFromServer, shooter] = hit;
  if (!Object().IsActive() || (isFromServer && shooter == Node->Domain->CurrentNetPlayer->Id.Id)) return;
  Painting->Blink(Hit, 0, 0.06f);

  const auto& animations = AnimationsOf(*Kind);
  const bool isBusy = Model->State == EnemyState::Appearing || Model->State == EnemyState::Dying ||
                      Model->StatusEffectHolder->IsActive(StatusEffectType::Freeze) ||
                      Body->Plays(animations.Damage, 1) || IsAboutToStrike();
  if (isBusy || DamageReceivedTimer->IsInProgress()) return;
  Body->PlayOnce(animations.Damage, 1);
  DamageReceivedTimer->Start(500ms);
}

// Some kinds strike back a moment after they have lost health, also when they burn. Sparks on the ground show
// whom that will hurt. Further hits put it off, so the sparks start again.
void EnemyView::ShowStrikeBack(float health) {
  const bool isHurt = health < std::exchange(_health, health) && health > 0;
  if (!Kind->AttackOnHit || !isHurt || IsAboutToStrike() || SparksProgress() < 0.5f) return;
  ShowReach(AnimationsOf(*Kind).Damage, static_cast<float>(Kind->AttackOnHitDelayMs + 250) / 1000);
}

// Returns how much of the sparks has been shown, from 0 to 1. Without sparks, that's 1.
float EnemyView::SparksProgress() const {
  if (!Attack->Plays(AnimationsOf(*Kind).Damage, 1)) return 1;
  const Figure::Entry sparks = Attack->GetCurrent(1);
  return std::min(sparks->Time / sparks->Duration(), 1.0f);
}

// A frozen or stunned enemy hurts as soon as it can act again, if it was about to. Until then, its strike
// also waits in the picture.
void EnemyView::HoldStrike() {
  constexpr float Due = 0.67f;  // about when the strike comes
  const bool isStopped = Model->CannotAct() && Model->State != EnemyState::Dying;
  const bool isFrozen = Model->StatusEffectHolder->IsActive(StatusEffectType::Freeze);
  const bool threatens = SparksProgress() > Due && SparksProgress() < 1;
  Body->Pause(isStopped && (isFrozen || IsAboutToStrike()));
  Attack->Pause(isStopped && (threatens || IsAboutToStrike()));
}

// Called when a freeze or stun ends. If the enemy can act again and was about to strike, that hurts now: the
// picture skips to it.
void EnemyView::FinishStrike() {
  if (Model->CannotAct() || !IsAboutToStrike()) return;
  for (const Figure* it : {&*Body, &*Attack}) {
    const Figure::Entry strike = it->GetCurrent(1);
    if (strike != nullptr) strike->Time = Kind->EnemyViewDef().HitDelayRatio * strike->Duration();
  }
}

// Called when it has lost all health. If the bat has thrown it, it dies only where it lands.
void EnemyView::CancelStrike() {
  Body->Stop(1, 0.1f);
  Attack->Owner().SetActive(false);
}

void EnemyView::ShowStatusEffect(const CollectionEvent& event) {
  if (event.Change == CollectionChange::Cleared) return;
  const bool isOn = event.Change == CollectionChange::Added;
  const auto type = event.Key.As<StatusEffectType>();
  if (type == StatusEffectType::Freeze)
    isOn ? Painting->TurnOn(PaintingEffect::Frozen) : Painting->TurnOff(PaintingEffect::Frozen);
  if (type == StatusEffectType::FlamethrowerBurning) Burn(isOn);
  if (!isOn && (type == StatusEffectType::Freeze || type == StatusEffectType::Stun)) FinishStrike();
}

void EnemyView::Burn(bool isBurning) {
  if (!isBurning && BurningEffect != nullptr) return BurningEffect->DelayedDestroy();
  if (!isBurning) return;
  BurningEffect = &Create<ParticlesEffectView>([this](ParticlesEffectView& it) {
    it.EffectName = "fx_bubblesBurn";
    it.Model = Model;
    it.FadeOut = 5s;
  });
  BurningEffect->SetParent(Body->Owner());
}

void EnemyView::PublishVoice(bool isStart) {
  The<GameEventBus>().Publish(GameViewEventEnemyVoice({&Object()}, {.SourceId = _voice, .IsStart = isStart}));
}

}  // namespace kelpo
