#include "presentation/GameView.h"

#include "presentation/ViewTypes.h"
#include "presentation/effects/PaintingEffect.h"
#include "presentation/things/ObstacleView.h"

namespace kelpo {

void GameView::OnStart() {
  GameObjectManager = &Create<class GameObjectManager>();
  Create<GameCamera>();
}

// What there are few of gets its view here, all that comes and goes during play in GameObjectManager.
void GameView::Rules(ListenerContext& context) {
  ShowNew<PlayerView>(context, nullptr, [this](PlayerView& view) {
    if (view.IsCurrent()) Node->Domain->Get<GameCamera>()->PlayerView = &view;
  });
}

void RegisterViews() {
  AddViews<GameView, GameObjectManager, GameCamera, PlayerView>();
  AddViews<ObstacleView>();
  ComponentType::Register<Figure, PaintingEffect>();
}

}  // namespace kelpo
