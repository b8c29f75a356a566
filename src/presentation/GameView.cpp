#include "presentation/GameView.h"

#include "match/MatchTypes.h"
#include "presentation/ViewTypes.h"

namespace kelpo {

void GameView::Rules(ListenerContext& context) {
  ShowNew<PlayerView>(context, nullptr, [this](PlayerView& view) {
    Create<PlayerViewInformer>([&](PlayerViewInformer& it) { it.Model = view.Model, it.PlayerView = &view; });
    if (!view.Model->Node->IsNetEntity()) Camera->PlayerView = &view;
  });
}

void RegisterViews() {
  RegisterMatchTypes();
  Types().Add<StandInPlayer>("KelpoLogic.Models.Match.Actors.StandInPlayer").Base<Actor>();
  AddViews<GameView, GameCamera, PlayerView, PlayerViewInformer>();
  ComponentType::Register<PlayerInformerHealthWidget, PlayerInformerClipsWidget, PlayerInformerWidget>();
}

}  // namespace kelpo
