#include "presentation/things/PickupView.h"

#include "definitions/DropDef.h"
#include "match/perks/Magnet.h"
#include "match/players/Profile.h"
#include "presentation/players/PlayerView.h"
#include "ui/events/GameEventBus.h"
#include "ui/events/GameViewEvents.h"

namespace kelpo {

void PickupView::OnStart() {
  Dress(*Body, Kind->Skeleton());
  Body->SwitchTo("idle", 0);
}

void PickupView::Rules(ListenerContext& context) {
  const ViewRules rules(*this, context);
  rules(1, [](const PickupView& it) { return it.Model(); }).Do(&PickupView::OnModelChanged);
  // Pickups that a magnet pulls in are moved by it, and need no flight.
  rules(2, [](const Pickup& it) {
    return std::pair(it.IsDead(), it.Magnet() == nullptr ? it.PickedBy() : nullptr);
  }).Do(&PickupView::ShowTaken);
  rules(3, [](const PickupView& it) {
    return it.Model() == nullptr || it.Model->IsDead;
  }).Do(&PickupView::ShowLife);
}

void PickupView::OnModelChanged(const Pickup* pickup) {
  if (pickup != nullptr) _movement.emplace(Place()).SetStart(pickup->Position);
}

void PickupView::ShowTaken(const std::pair<bool, Profile*>& taken) {
  const auto [isGone, taker] = taken;
  if (!isGone || taker == nullptr) return;
  for (PlayerView* view : Node->Domain->All<PlayerView>()) {
    if (view->Model == nullptr || view->Model->Profile() != taker) continue;
    // An item that is taken in the tick in which it was dropped is still where it was kept, far away.
    const Vector2 hands = view->Place().FlatPosition();
    const bool isNear = Vector2::Distance(Model->Position, hands) < 10;
    PickupEffectView::Fly(*PickupEffects, Kind->Skeleton(), isNear ? Model->Position() : hands, *view);
    The<GameEventBus>().Publish(
        GameViewEventPlayerPickup({Kind->Info->PickSound}, {view->Place().Position()}));
    return;
  }
}

void PickupView::ShowLife(bool isDead) {
  constexpr float FallHeight = 1;
  Body->Owner().Transform().LocalPosition = {0, FallHeight, 0};
  _speed = 0;
  Object().SetActive(!isDead);
}

void PickupView::OnUpdate() {
  _movement->Update(*Model, Model->Position, Model->Velocity);
  Fall();
}

void PickupView::Fall() {
  constexpr float Acceleration = -100;
  Transform& body = Body->Owner().Transform();
  const float height = body.LocalPosition->y;
  if (height <= 0) return;
  _speed += Acceleration * Time().Delta;
  body.LocalPosition = {0, Mathf::Max(0.0f, height + _speed * Time().Delta), 0};
}

}  // namespace kelpo
