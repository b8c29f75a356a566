#include "presentation/enemies/EnemyView.h"

#include <fmt/format.h>

#include "definitions/EnemySettings.h"
#include "foundation/LogManager.h"
#include "foundation/Rnd.h"
#include "match/effects/StatusEffectHolder.h"
#include "match/players/Player.h"
#include "ui/events/GameEventBus.h"
#include "ui/events/GameViewEvents.h"

namespace kelpo {
namespace {

constexpr PaintingEffect::EffectInfo Hit{1, {1, 1, 1, 0.6f}, Color::White};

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

}  // namespace

// Definitions needn't name the animations if these have the usual names.
const EnemyViewDef::EnemyAnimations& EnemyView::Animations() const {
  static const EnemyViewDef::EnemyAnimations Usual;
  const auto& own = Kind->EnemyViewDef().Animations;
  return own.has_value() ? *own : Usual;
}

float EnemyView::DistanceTo(Vector2 point) const {
  const Vector2 way = (point - Place().FlatPosition() - Shift()) / Kind->EnemyViewDef().Scale;
  return Mathf::Max(Mathf::Abs(way.x) / 0.35f, Mathf::Abs(way.y - 0.5f) / 0.6f);
}

void EnemyView::OnStart() {
  _strike.emplace(*this, *Body, *Attack);
  const EnemyViewDef& looks = Kind->EnemyViewDef();
  Dress(*Body, looks.BodySkeleton());
  Body->Owner().Transform().LocalScale = {looks.Scale, looks.Scale, 1};
  if (looks.HasAttackEffectRig) Dress(*Attack, looks.AttackSkeleton());

  const std::vector<std::string> skins = SkinsOf(*Kind, Body->Body().Data());
  if (!skins.empty()) Body->Animation().Skin = Rnd->GetAny(skins);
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
    if (target != nullptr) Body->PlayOnce(Animations().Aggr, 1);
  });
  rules(8, [](const Enemy& it) { return it.Health(); }).Do([this](float health) {
    _strike->ShowStrikeBack(health);
  });
  rules(9, [](const Enemy& it) { return it.Health <= 0; }).Do([this](bool isKilled) {
    if (isKilled) _strike->Cancel();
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
  _stance.emplace(*this, Body->Owner().Transform(), _voice);
  PublishVoice(true);
  Body->PlayOnce("appear", 2);
}

// Black zombies have an animation for this. All others disappear in a puff of smoke.
void EnemyView::Die() {
  const EnemyViewDef& looks = Kind->EnemyViewDef();
  The<GameEventBus>().Publish(GameViewEventEnemyDeath({looks.DeathSound}, {Place().Position()}));
  Painting->TurnOff(PaintingEffect::Frozen);
  if (Kind->Name != "Skill-Black") return Explode();
  Body->PlayOnce(Animations().Death, 2, 0, false);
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
  MoveLegs(_stance->Update(_strike->IsShown()));
  _strike->Update();
}

// The legs keep pace with the speed that is seen. They stop when the zombie also stands in the match.
void EnemyView::MoveLegs(float speed) {
  constexpr float Slow = 0.1f;
  if (speed > Slow || Model->Velocity() != Vector2::Zero) return Walk(speed);
  if (Model->TargetPlayer == nullptr) return Body->SwitchTo(Animations().Idle, 0);
  Body->Stop(0, 0);
}

void EnemyView::Walk(float speed) {
  const auto& animations = Animations();
  if (_walk == nullptr)
    _walk = animations.Walks.empty() ? &animations.SlowWalk : &Rnd->GetAny(animations.Walks);
  const bool isCalm = Model->TargetPlayer == nullptr || Body->Plays(animations.Aggr, 1);
  const String& walk = isCalm && Body->Has(animations.SlowWalk) ? animations.SlowWalk : *_walk;
  Body->SwitchTo(walk, 0, speed / Body->StepSpeed(walk, Kind->EnemyViewDef().WalkReferenceSpeed));
}

// Attacks, damage and status effects

void EnemyView::ShowAttack() {
  The<GameEventBus>().Publish(
      GameViewEventEnemyAttack({Kind->EnemyViewDef().AttackSound}, {Place().Position()}));
  _strike->Begin();
}

// Hits by the local player are reported twice, by this client's bullets and by the server. The server's
// reports are ignored.
void EnemyView::ShowDamage(const std::tuple<bool, int>& hit) {
  const auto [isFromServer, shooter] = hit;
  if (!Object().IsActive() || (isFromServer && shooter == Node->Domain->CurrentNetPlayer->Id.Id)) return;
  Painting->Blink(Hit, 0, 0.06f);

  const auto& animations = Animations();
  const bool isBusy = Model->State == EnemyState::Appearing || Model->State == EnemyState::Dying ||
                      Model->StatusEffectHolder->IsActive(StatusEffectType::Freeze) ||
                      Body->Plays(animations.Damage, 1) || _strike->IsPending();
  if (isBusy || DamageReceivedTimer->IsInProgress()) return;
  Body->PlayOnce(animations.Damage, 1);
  DamageReceivedTimer->Start(500ms);
}

void EnemyView::ShowStatusEffect(const CollectionEvent& event) {
  if (event.Change == CollectionChange::Cleared) return;
  const bool isOn = event.Change == CollectionChange::Added;
  const auto type = event.Key.As<StatusEffectType>();
  if (type == StatusEffectType::Freeze)
    isOn ? Painting->TurnOn(PaintingEffect::Frozen) : Painting->TurnOff(PaintingEffect::Frozen);
  if (type == StatusEffectType::FlamethrowerBurning) Burn(isOn);
  if (!isOn && (type == StatusEffectType::Freeze || type == StatusEffectType::Stun)) _strike->Finish();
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
