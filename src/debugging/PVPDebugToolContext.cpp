#include "debugging/PVPDebugToolContext.h"

#include <imgui/imgui.h>

#include "match/AntiCore.h"
#include "match/enemies/Enemy.h"
#include "match/level/Match.h"
#include "match/level/Obstacle.h"
#include "match/perks/Trap.h"
#include "match/players/Player.h"
#include "presentation/hud/MainHUDAntiCoreProxy.h"

namespace kelpo {

PVPDebugToolContext::PVPDebugToolContext(const PingHandler& pingHandler, IDebugDrawer& debugDrawer,
                                         const std::shared_ptr<AntiCore>& world)
    : BaseDebugToolContext(pingHandler),
      _debugDrawer(debugDrawer),
      _world(world),
      _currentPlayerProxy(world->Domain, _state) {
  AddCategory("Common", _state.Common);
  AddCategory("Players", _state.Player);
  AddCategory("PlayerEquipment", _state.Equipment);
  AddCategory("PlayerShape", _state.PlayerShape);
  AddCategory("Zombies", _state.Zombie);
  AddCategory("ZombieShape", _state.ZombieShape);
}

template <Record TState>
void PVPDebugToolContext::AddCategory(std::string name, TState& state) {
  DebugToolsCategory& category = Categories.emplace_back(DebugToolsCategory{std::move(name), {}});
  for (const Form::Member& flag : FormOf<TState>().members) {
    bool& isShown = *static_cast<bool*>(flag.In(&state));
    category.ButtonsData.push_back(
        DebugToolsButton::Toggle(std::string(flag.name), [&isShown](bool isOn) { isShown = isOn; }));
  }
}

void PVPDebugToolContext::Update(const Clock& clock) {
  BaseDebugToolContext::Update(clock);
  const auto world = _world.lock();
  if (world == nullptr) return Clear();

  const auto shows = [](const auto&... states) { return (HasAnyShowFlags(states) || ...); };
  // Stops at the first kind that has changed; the others are updated in the next frames.
  const bool haveChanged =
      (_state.Common.ShowObstacles && UpdateProxies(_obstacleProxies)) ||
      (_state.Common.ShowTraps && UpdateProxies(_trapProxies)) ||
      (shows(_state.Player, _state.Equipment, _state.PlayerShape) && UpdateProxies(_playerProxies)) ||
      (shows(_state.Zombie, _state.ZombieShape) && UpdateProxies(_enemyProxies));
  if (haveChanged) UpdateDrawables();

  _debugDrawer.DrawGrid = _state.Common.ShowGrid;
  const auto* display = world->Domain.Get<MainHUDAntiCoreProxy>();
  const Player* player = display == nullptr ? nullptr : display->Model();
  _debugDrawer.CurrentPlayerPosition = player == nullptr ? Vector2() : player->Position();
}

// Adds and removes proxies as entities come and go. Returns true if there was any change.
template <typename TEntity, typename TProxy>
bool PVPDebugToolContext::UpdateProxies(Proxies<TEntity, TProxy>& proxies) {
  bool haveChanged = std::erase_if(proxies, [](const auto& it) { return it.first->IsDestroyed(); }) > 0;
  for (const TEntity* entity : _world.lock()->Domain.template All<TEntity>())
    haveChanged |= proxies.try_emplace(entity, *entity, _state).second;
  return haveChanged;
}

void PVPDebugToolContext::UpdateDrawables() {
  _debugDrawables = {&_currentPlayerProxy};
  const auto add = [this](auto&... proxies) {
    (
        [&] {
          for (auto& [entity, proxy] : proxies) _debugDrawables.push_back(&proxy);
        }(),
        ...);
  };
  add(_playerProxies, _enemyProxies, _obstacleProxies, _trapProxies);
  _debugDrawer.DebugDrawables = &_debugDrawables;
}

void PVPDebugToolContext::Clear() {
  _debugDrawer.DrawGrid = false;
  _debugDrawer.DebugDrawables = nullptr;
  _playerProxies.clear(), _enemyProxies.clear(), _obstacleProxies.clear(), _trapProxies.clear();
}

void PVPDebugToolContext::DrawWindowContent() const {
  if (!_state.Common.ShowZombieMultiplier) return;
  const auto world = _world.lock();
  const Match* match = world == nullptr ? nullptr : world->Domain.Get<Match>();
  const auto strength = (match == nullptr ? std::nullopt : match->PlayerStrengthParameters())
                            .value_or(PlayerStrengthParameters());
  ImGui::Text("zombie dmg_mul: %g hp_mul:%g", strength.EnemyDamageModifier, strength.EnemyHealthModifier);
}

}  // namespace kelpo
