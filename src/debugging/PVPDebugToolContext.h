#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "debugging/BaseDebugToolContext.h"
#include "debugging/PVPDebugToolProxies.h"

namespace kelpo {

class AntiCore;

// The tools for a match on the server: they draw the state of the match world over its picture, and never
// change it.
class PVPDebugToolContext final : public BaseDebugToolContext {
 public:
  PVPDebugToolContext(const PingHandler& pingHandler, IDebugDrawer& debugDrawer,
                      const std::shared_ptr<AntiCore>& world);
  ~PVPDebugToolContext() override { Clear(); }

  void Update(const Clock& clock) override;
  bool HasInfo() const override {
    return BaseDebugToolContext::HasInfo() || _state.Common.ShowZombieMultiplier;
  }

 private:
  // Proxies by the entity that they show.
  template <typename TEntity, typename TProxy>
  using Proxies = std::map<const TEntity*, TProxy>;

  template <Record TState>
  void AddCategory(std::string name, TState& state);
  void DrawWindowContent() const override;
  template <typename TEntity, typename TProxy>
  bool UpdateProxies(Proxies<TEntity, TProxy>& proxies);
  void UpdateDrawables();
  void Clear();

  IDebugDrawer& _debugDrawer;
  const std::weak_ptr<AntiCore> _world;  // can be gone before the tools are
  PVPDebugToolState _state;

  Proxies<Player, PVPDebugToolPlayerProxy> _playerProxies;
  Proxies<Enemy, PVPDebugToolEnemyProxy> _enemyProxies;
  Proxies<Obstacle, PVPDebugToolObstacleProxy> _obstacleProxies;
  Proxies<Trap, PVPDebugToolTrapProxy> _trapProxies;
  PVPDebugToolCurrentPlayerProxy _currentPlayerProxy;
  std::vector<IDebugDrawable*> _debugDrawables;
};

}  // namespace kelpo
