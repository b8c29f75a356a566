#pragma once

#include <optional>
#include <tuple>

#include "definitions/EnemyViewDef.h"
#include "match/Timer.h"
#include "match/enemies/Enemy.h"
#include "presentation/Figure.h"
#include "presentation/PooledView.h"
#include "presentation/effects/ExplosionView.h"
#include "presentation/effects/PaintingEffect.h"
#include "presentation/effects/ParticlesEffectView.h"
#include "presentation/enemies/EnemyStance.h"
#include "presentation/enemies/EnemyStrike.h"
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

  const EnemyViewDef::EnemyAnimations& Animations() const;  // the names of its animations

  // How far a point is from the middle of its picture; less than 1 inside of it.
  float DistanceTo(Vector2 point) const;
  // How far it is drawn from its place in the match, where shots hit it (see EnemyStance).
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
  void MoveLegs(float speed);
  void Walk(float speed);

  void ShowAttack();
  void ShowDamage(const std::tuple<bool, int>& hit);
  void ShowStatusEffect(const CollectionEvent& event);
  void Burn(bool isBurning);
  void PublishVoice(bool isStart);

  std::optional<ViewForwardMoveHelper> _movement;
  std::optional<EnemyStrike> _strike;
  std::optional<EnemyStance> _stance;  // a new one for each life
  const String* _walk = nullptr;       // its walking animation; a random one for each life
  // The source id of its sound. It's unique, so it also serves as the number of the stance.
  const std::uint64_t _voice = IGameEventSoundLoop::NewSourceId();
};

}  // namespace kelpo
