#include "presentation/GameObjectManager.h"

#include "definitions/BaseDataFacade.h"
#include "presentation/ViewKinds.h"
#include "presentation/bullets/BulletView.h"
#include "presentation/effects/MagnetView.h"
#include "presentation/enemies/EnemyView.h"
#include "presentation/things/CollectorView.h"
#include "presentation/things/ObstacleView.h"
#include "presentation/things/PickupView.h"
#include "presentation/things/TrapView.h"
#include "presentation/things/TutorialDoorView.h"
#include "presentation/things/WallView.h"

namespace kelpo {

void GameObjectManager::Rules(ListenerContext& context) {
  ShowPooled<ObstacleView>(context, ObstacleKinds(LevelDef()));
  ShowPooled<PickupView>(context, DropKinds());
  ShowPooled<EnemyView>(context, EnemyKinds(BaseDataFacade::Instance().EnemySettingsDefs[Room->Id]));
  ShowPooled<CollectorView>(context, CollectorKinds(LevelDef()));
  ShowNew<TrapView>(context);
  ShowNew<BulletView>(context);
  ShowNew<PDBulletView>(context);
  ShowNew<MagnetView>(context);
  ShowNew<WallView>(context);
  ShowNew<TutorialDoorView>(context);
}

Coroutine GameObjectManager::WarmUpPools(std::function<void()> done, std::function<void(float)> onProgress) {
  const float count = float(_toMake.size());
  for (; !_toMake.empty(); co_yield 0.0f) {
    const auto make = std::move(_toMake.front());
    _toMake.pop_front();
    Try(*this, make);  // if this fails, the match begins nevertheless
    if (onProgress) onProgress(1 - float(_toMake.size()) / count);
  }
  if (done) done();
}

}  // namespace kelpo
