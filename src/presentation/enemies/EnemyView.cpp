#include "presentation/enemies/EnemyView.h"

#include "definitions/EnemySettings.h"
#include "definitions/EnemyViewDef.h"
#include "foundation/Rnd.h"
#include "match/effects/StatusEffectHolder.h"
#include "match/players/Player.h"
#include "ui/events/GameEventBus.h"
#include "ui/events/GameViewEvents.h"

namespace kelpo {
namespace {

constexpr PaintingEffect::EffectInfo Hit{1, {1, 1, 1, 0.6f}, Color::White};

}  // namespace

void EnemyView::OnStart() {
  const EnemyViewDef& looks = Kind->EnemyViewDef();
  Dress(*Body, "rigs_enemies_" + std::string(looks.Name) + "_body");
  if (looks.HasAttackEffectRig) Dress(*Attack, "rigs_enemies_" + std::string(looks.Name) + "_attack");

  std::vector<std::string> skins(Kind->ViewSkinNames.begin(), Kind->ViewSkinNames.end());
  if (skins.empty()) {
    for (const auto& skin : Body->Body().Data().Skins) {
      if (skin->Name() != "default") skins.push_back(skin->Name());
    }
  }
  if (!skins.empty()) Body->Owner().Get<SkeletonAnimation>()->Skin = Rnd->GetAny(skins);
}

void EnemyView::Rules(ListenerContext& context) {
  const ViewRules rules(*this, context);
  rules(1, [](const EnemyView& it) { return it.Model(); }).Do(&EnemyView::Meet);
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
    if (target != nullptr) Body->PlayOnce(Kind->EnemyViewDef().Animations->Aggr, 1);
  });
}

// Its life

void EnemyView::Meet(const Enemy* enemy) {
  if (enemy == nullptr) return;
  _movement.emplace(Place()).SetStart(enemy->Position);
}

void EnemyView::ShowLife(bool isDead) {
  if (!isDead) return Appear();
  TellVoice(false);
  DamageReceivedTimer->Stop();
  if (BurningEffect != nullptr) BurningEffect->DestroySelf();
  Body->Reset();
  Object().SetActive(false);
}

void EnemyView::Appear() {
  Object().SetActive(true);
  Attack->Owner().SetActive(false);
  _walk = nullptr;
  _aside = {};
  TellVoice(true);
  Body->PlayOnce("appear", 2);
}

void EnemyView::Die() {
  const EnemyViewDef& looks = Kind->EnemyViewDef();
  The<GameEventBus>().Publish(GameViewEventEnemyDeath({looks.DeathSound}, {Place().Position()}));
  if (Kind->Name != "Skill-Black") return Explode();
  Body->Pause(false);
  Body->PlayOnce(looks.Animations->Death, 2, 0, false);
}

// Its smoke is before it, and it is gone before the smoke is.
void EnemyView::Explode() {
  Explosions->GetOrCreate<EnemyExplosionView>([this](EnemyExplosionView& it) {
    const float size = Kind->EnemyViewDef().Scale;
    it.Place().SetPosition(Body->Owner().Transform().Position() - Vector3{0, 0.1f, 0});
    it.Place().LocalScale = {size, size, 1};
  });
}

// Every frame

void EnemyView::OnUpdate() {
  if (Model == nullptr) return;
  const EnemyViewDef& looks = Kind->EnemyViewDef();
  const Vector2 velocity = Model->Velocity;
  _movement->Update(*Model, Model->Position, velocity);
  const float side = Model->Direction().x < 0 ? -1.0f : 1.0f;
  Body->Owner().Transform().LocalScale = {side * looks.Scale, looks.Scale, 1};
  StepAside();
  if (velocity.Magnitude() > 0.01f) return Walk(velocity.Magnitude());
  if (Model->TargetPlayer == nullptr) return Body->SwitchTo(looks.Animations->Idle, 0);
  Body->Stop(0, 0);
}

// Enemies walk on until they stand in their victim. There each is shown at a side of its own, left or right
// and behind him: one sees him, and how many they are. Where one falls it stays.
void EnemyView::StepAside() {
  constexpr float Far = 0.8f, Near = 0.35f, GoldenAngle = 2.4f;
  if (Model->State == EnemyState::Dying) return;
  Vector2 aside;
  if (const Player* victim = Model->TargetPlayer) {
    const float angle = GoldenAngle * static_cast<float>(_voice % 1000), x = Mathf::Cos(angle);
    const Vector2 side{Mathf::Sign(x) * Mathf::Lerp(0.5f, 0.8f, Mathf::Abs(x)),
                       0.4f * Mathf::Abs(Mathf::Sin(angle)) + 0.12f};
    const Vector2 way = Place().FlatPosition() - victim->CurrentStateToView()->Position;
    aside = (side - way) * Mathf::Clamp01((Far - way.Magnitude()) / (Far - Near));
  }
  _aside = Vector2::MoveTowards(_aside, aside, Place().Time().Delta * 2);
  Body->Owner().Transform().LocalPosition = _aside;
}

void EnemyView::Walk(float speed) {
  const EnemyViewDef& looks = Kind->EnemyViewDef();
  const auto& animations = *looks.Animations;
  if (_walk == nullptr) _walk = &Rnd->GetAny(animations.Walks);
  const bool isCalm = Model->TargetPlayer == nullptr || Body->Plays(animations.Aggr, 1);
  const String& walk = isCalm && Body->Has(animations.SlowWalk) ? animations.SlowWalk : *_walk;
  Body->SwitchTo(walk, 0, speed / Body->StepSpeed(walk, looks.WalkReferenceSpeed));
}

// What it does and suffers

void EnemyView::ShowAttack() {
  const EnemyViewDef& looks = Kind->EnemyViewDef();
  const float atMost = static_cast<float>(Model->AttackDelay()) / 1000;
  The<GameEventBus>().Publish(GameViewEventEnemyAttack({looks.AttackSound}, {Place().Position()}));
  Body->PlayOnce(looks.Animations->Attack, 1, atMost);
  if (!Attack->IsDressed()) return;
  // As far as it reaches.
  const float size =
      looks.AoeEffectRadius > 0 ? (Model->Range() + Model->Radius() + 0.3f) / looks.AoeEffectRadius : 1;
  Attack->Owner().Transform().LocalScale = {size, size, 1};
  Attack->Owner().SetActive(true);
  Attack->PlayOnce(looks.Animations->Attack, 1, atMost, false);
}

// What the local player's bullets hit is told twice: by them, and by the server.
void EnemyView::ShowDamage(const std::tuple<bool, int>& hit) {
  const auto [isFromServer, shooter] = hit;
  if (!Object().IsActive() || (isFromServer && shooter == Node->Domain->CurrentNetPlayer->Id.Id)) return;
  Painting->Blink(Hit, 0, 0.06f);

  const auto& animations = *Kind->EnemyViewDef().Animations;
  const bool isBusy = Model->State == EnemyState::Appearing || Model->State == EnemyState::Dying ||
                      Model->StatusEffectHolder->IsActive(StatusEffectType::Freeze) ||
                      Body->Plays(animations.Damage, 1) || Body->Plays(animations.Attack, 1);
  if (isBusy || DamageReceivedTimer->IsInProgress()) return;
  Body->PlayOnce(animations.Damage, 1);
  DamageReceivedTimer->Start(500ms);
}

void EnemyView::ShowStatusEffect(const CollectionEvent& event) {
  if (event.Change == CollectionChange::Cleared) return;
  const bool isOn = event.Change == CollectionChange::Added;
  const auto type = event.Key.As<StatusEffectType>();
  if (type == StatusEffectType::Freeze) Freeze(isOn);
  if (type == StatusEffectType::FlamethrowerBurning) Burn(isOn);
}

void EnemyView::Freeze(bool isFrozen) {
  isFrozen ? Painting->TurnOn(PaintingEffect::Frozen) : Painting->TurnOff(PaintingEffect::Frozen);
  Body->Pause(isFrozen);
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

void EnemyView::TellVoice(bool isStart) {
  The<GameEventBus>().Publish(GameViewEventEnemyVoice({&Object()}, {.SourceId = _voice, .IsStart = isStart}));
}

}  // namespace kelpo
