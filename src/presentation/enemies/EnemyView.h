#pragma once

#include <optional>
#include <tuple>

#include "match/Timer.h"
#include "match/enemies/Enemy.h"
#include "presentation/Figure.h"
#include "presentation/PooledView.h"
#include "presentation/effects/ExplosionView.h"
#include "presentation/effects/PaintingEffect.h"
#include "presentation/effects/ParticlesEffectView.h"
#include "presentation/shapes/ViewForwardMoveHelper.h"
#include "ui/events/GameEvent.h"

namespace kelpo {

// A zombie with the looks of its kind. Enemies are reused, so the view shows one life after the other.
class EnemyView final : public PooledView<EnemyView, Enemy, const EnemySubType*> {
 public:
  Property<Timer*> DamageReceivedTimer{this, "DamageReceivedTimer"};
  Property<ParticlesEffectView*> BurningEffect{this, "BurningEffect", OwnsContent};
  Service<ModelPool<ExplosionView>> Explosions{this, "Explosions"};
  Service<class QuibWorld> World{this, "World"};

  static const EnemySubType* KindOf(const Enemy& enemy) { return &enemy.SubType(); }

  void OnReturningToGame() override {}  // ShowLife makes it visible
  void OnReturningToPool() override { Model = nullptr; }

  // From the middle of its picture, in which all distances are less than 1.
  float DistanceTo(Vector2 point) const;
  // How far it is drawn from its place in the match, where shots hit it (see StepAside).
  Vector2 Shift() const { return Vector2(Body->Owner().Transform().LocalPosition()); }

 private:
  Child<Figure> Body{this, "Body"};
  Child<PaintingEffect> Painting{this, "Body"};
  Child<Figure> Attack{this, "Attack"};  // the effect of its attacks on the ground

  void OnStart() override;
  void OnEnd() override { PublishVoice(false); }
  void Rules(ListenerContext& context) override;
  void OnUpdate() override;

  void OnModelChanged(const Enemy* enemy);
  void ShowLife(bool isDead);
  void Appear();
  void Die();
  void Explode();
  void StepAside();
  Vector2 SeenVelocity() const;
  void Face(Vector2 velocity, float speed);
  void MoveLegs(float speed);
  void Walk(float speed);
  Vector2 WayToVictim() const;
  Vector2 Leap(Vector2 way) const;
  bool IsStriking() const;
  bool IsAboutToStrike() const;
  Vector2 Beside(Vector2 way, float distance) const;

  void ShowAttack();
  void ShowReach(const String& animation, float atMost);
  void ShowDamage(const std::tuple<bool, int>& hit);
  void ShowStrikeBack(float health);
  float SparksProgress() const;
  void HoldStrike();
  void FinishStrike();
  void CancelStrike();
  void ShowStatusEffect(const CollectionEvent& event);
  void Burn(bool isBurning);
  void PublishVoice(bool isStart);

  std::optional<ViewForwardMoveHelper> _movement;
  const String* _walk = nullptr;      // its walking animation; a random one for each life
  std::optional<Vector2> _lastPlace;  // where it was seen in the last frame; none: not yet in this life
  float _health = 0;                  // in the last update
  float _side = 0;                    // where it wants to face: -1 is left, 1 right
  // The source id of its sound. It's unique, so it also decides on which side of a victim the enemy is drawn.
  const std::uint64_t _voice = IGameEventSoundLoop::NewSourceId();
};

}  // namespace kelpo
