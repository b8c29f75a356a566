#include "presentation/GameObjectManager.h"

#include "presentation/ViewKinds.h"
#include "presentation/things/ObstacleView.h"

namespace kelpo {

void GameObjectManager::Rules(ListenerContext& context) {
  ShowPooled<ObstacleView>(context, ObstacleKinds(LevelDef()));
}

Coroutine GameObjectManager::WarmUpPools(std::function<void()> done) {
  for (; !_toMake.empty(); co_yield 0.0f) {
    const auto make = std::move(_toMake.front());
    _toMake.pop_front();
    make();
  }
  if (done) done();
}

}  // namespace kelpo
