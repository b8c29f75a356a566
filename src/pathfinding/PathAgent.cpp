#include "pathfinding/PathAgent.h"

#include <algorithm>

#include "foundation/Color.h"
#include "foundation/Pooled.h"
#include "pathfinding/PathWorld.h"

namespace kelpo {

void PathAgent::SetDestination(Vector2 goal) {
  _primeGoal = goal;
  Pooled<std::vector<Vector2Int>> cells;
  _world.UpdatePath(_position, goal, *cells);
  _activePath.clear();
  if (cells->empty()) return;
  cells->pop_back();  // the cell in which the agent is
  for (const Vector2Int cell : *cells) _activePath.push_back(_world.GetFormattedVec(cell));
  NoiseReduction(_activePath, 7);
}

void PathAgent::NoiseReduction(std::vector<Vector2>& path, int severity) {
  if (path.empty()) return;
  const Vector2 last = path.back();
  const int count = static_cast<int>(path.size());
  for (int i = 1; i < count; ++i) {
    const int from = std::max(i - severity, 0);
    const int to = std::min(i + severity, count);
    Vector2 sum;
    for (int j = from; j < to; ++j) sum += path[j];
    path[i] = sum / static_cast<float>(to - from);
  }
  path.back() = last;
}

Vector2 PathAgent::Update(Vector2 currentPosition) {
  _position = currentPosition;
  std::size_t nearest = 0;
  float least = Mathf::Infinity;
  for (std::size_t i = 0; i < _activePath.size(); ++i) {
    const float distance = Vector2::Distance(_activePath[i], currentPosition);
    if (distance < least) least = distance, nearest = i;
  }
  if (nearest == 0) return Vector2::Zero;
  std::size_t next = nearest - 1;
  while (next > 0 && Vector2::Distance(_activePath[next], currentPosition) < LookAhead) --next;
  return (_activePath[next] - currentPosition).Normalized() * Speed;
}

void PathAgent::Draw(IDebugDrawer& drawer) {
  DrawCircle(drawer, Color::Magenta.WithAlpha(0.1f), _position, 0.5f);
  for (std::size_t i = 1; i < _activePath.size(); ++i) {
    DrawLine(drawer, Color::Magenta.WithAlpha(0.2f), _activePath[i - 1], _activePath[i]);
  }
}

}  // namespace kelpo
