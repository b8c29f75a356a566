#pragma once

#include "definitions/LevelDef.h"
#include "engine/picture/Renderer.h"
#include "match/Timer.h"
#include "match/level/Collector.h"
#include "presentation/Figure.h"
#include "presentation/PooledView.h"
#include "ui/events/GameEvent.h"

namespace kelpo {

// A collector, to which players bring kelpos. It appears, works while somebody delivers, and disappears when
// it is full.
class CollectorView final : public PooledView<CollectorView, Collector, std::string> {
 public:
  Property<Timer*> DestroyTimer{this, "DestroyTimer"};  // while it disappears

  static std::string KindOf(const Collector& collector) { return collector.CollectorInfo().GraphicsName; }

  // How far it is drawn from its place in the match, where players deliver.
  Vector2 Shift() const { return Vector2(Body->Owner().Transform().LocalPosition()); }

  void OnReturningToGame() override;
  void OnReturningToPool() override;
  void OnModelDestroyed() override;

 private:
  Child<Figure> Body{this, "Body"};
  Child<Renderer> Picture{this, "Body"};
  Child<Figure> Blink{this, "Blink"};  // the ground around it

  void OnStart() override;
  void OnEnd() override { PublishWorkSound(false); }
  void Rules(ListenerContext& context) override;

  const char* IdleAnimation() const;
  void ShowWork(bool isCollecting);
  void ShowTaking();
  void PublishWorkSound(bool isStart);  // starts or stops its sound

  const std::uint64_t _workSound = IGameEventSoundLoop::NewSourceId();
};

}  // namespace kelpo
