#include "presentation/things/CollectorView.h"

#include "engine/picture/Sprite.h"
#include "presentation/MinimapIcon.h"
#include "presentation/things/CollectorViewInformer.h"
#include "ui/events/GameEventBus.h"
#include "ui/events/GameViewEvents.h"

namespace kelpo {

void CollectorView::OnStart() {
  Dress(*Body, "rigs_collectors_" + Kind + "_idle");
  Dress(*Blink, "rigs_collectors_" + Kind + "_blink");
  AddMinimapIcon(*this, Asset<Sprite>("atlases_common/collector"), 14, 0)
      .SetParent(&Object(), Keep::LocalPlace);
  Create<CollectorViewInformer>([this](CollectorViewInformer& it) { it.CollectorView = this; });
}

void CollectorView::Rules(ListenerContext& context) {
  const ViewRules rules(*this, context);
  rules(2, [](const CollectorView& it) { return it.DestroyTimer->IsFinished(); }).Do([this](bool isGone) {
    if (isGone) Pool->Return(*this);
  });
  rules(3, [](const Collector& it) { return it.IsCollecting(); }).Do(&CollectorView::ShowWork);
  rules(4, [](const Collector& it) { return it.CollectedCount(); }).Do(&CollectorView::ShowTaking);
}

// Appearing and disappearing

void CollectorView::OnReturningToGame() {
  Place().SetPosition(Model->Position());
  PooledView::OnReturningToGame();
  for (Figure* figure : {&*Body, &*Blink}) {
    figure->PlayOnce("appear", 0, 0, false);
    figure->Queue(IdleAnimation(), 0, true);
  }
}

void CollectorView::OnModelDestroyed() {
  PublishWorkSound(false);
  const bool isSeen = Picture->IsVisible() && !Model->ForceDestroy;
  const Figure::Entry entry = isSeen ? Body->PlayOnce("disappear", 0, 0, false) : nullptr;
  if (entry == nullptr) return PooledView::OnModelDestroyed();
  Blink->PlayOnce("disappear", 0, 0, false);
  DestroyTimer->Start(DurationOf(entry));
}

void CollectorView::OnReturningToPool() {
  DestroyTimer->Stop();
  PooledView::OnReturningToPool();
}

// Taking kelpos

const char* CollectorView::IdleAnimation() const { return Model->IsCollecting ? "active" : "passive"; }

void CollectorView::ShowWork(bool isCollecting) {
  if (Model == nullptr) return;  // it is disappearing
  for (Figure* figure : {&*Body, &*Blink}) figure->SwitchTo(IdleAnimation(), 0);
  if (!isCollecting || Picture->IsVisible()) PublishWorkSound(isCollecting);
}

void CollectorView::ShowTaking() {
  if (Model == nullptr || !Picture->IsVisible() || Body->Plays("get", 0)) return;
  Body->PlayOnce("get", 0, 0, false);
  Body->Queue(IdleAnimation(), 0, true);
}

void CollectorView::PublishWorkSound(bool isStart) {
  const Vector3 place = isStart ? Place().Position() : Vector3::Zero;
  The<GameEventBus>().Publish(
      GameViewEventCollectorActive({place}, {.SourceId = _workSound, .IsStart = isStart}));
}

}  // namespace kelpo
