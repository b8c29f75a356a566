#include "presentation/GameView.h"

#include "match/players/Profile.h"
#include "presentation/ViewTypes.h"
#include "presentation/effects/PaintingEffect.h"
#include "presentation/hud/MainHUDAntiCoreProxy.h"
#include "presentation/things/ObstacleView.h"

namespace kelpo {

void GameView::OnStart() {
  GameObjectManager = &Create<class GameObjectManager>();
  Create<GameCamera>();
}

// What there are few of gets its view here, all that comes and goes during play in GameObjectManager.
void GameView::Rules(ListenerContext& context) {
  context.For<Player>().When(LifetimeEventType::Created).Do([this](Player& player) {
    if (!player.Profile->IsCurrent()) return;
    Try(*this, [&] { Create<MainHUDAntiCoreProxy>([&](auto& it) { it.Model = &player; }); });
  });
  ShowNew<PlayerView>(context, nullptr, [this](PlayerView& view) {
    if (view.IsCurrent()) Node->Domain->Get<GameCamera>()->PlayerView = &view;
  });
}

void RegisterViews() {
  RegisterHudProxies();
  AddViews<GameView, GameObjectManager, GameCamera, PlayerView>();
  AddViews<ObstacleView>();
  ComponentType::Register<Figure, PaintingEffect>();
}

}  // namespace kelpo
