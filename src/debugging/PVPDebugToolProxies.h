#pragma once

#include <deque>
#include <string>

#include "debugging/PVPDebugToolState.h"
#include "foundation/DebugDrawer.h"

namespace kelpo {

class Domain;
class Enemy;
class Obstacle;
class Player;
class Trap;

// Each proxy draws the debug information of one entity over the match.

// The last hits of a player or enemy, as differences of the health between two calls of Note.
class HitRecord {
 public:
  explicit HitRecord(float health) : _lastHealth(health) {}

  void Note(float health);
  std::string ToString() const;

 private:
  std::deque<float> _hits;  // the oldest first
  float _lastHealth;
};

class PVPDebugToolPlayerProxy final : public IDebugDrawable {
 public:
  PVPDebugToolPlayerProxy(const Player& player, const PVPDebugToolState& state);
  void Draw(IDebugDrawer& drawer) override;

 private:
  std::string Text();
  std::string PerksText() const;
  std::string EquipmentText() const;
  void DrawShape(IDebugDrawer& drawer) const;

  const Player& _player;
  const PVPDebugToolState& _state;
  HitRecord _hits;
};

class PVPDebugToolEnemyProxy final : public IDebugDrawable {
 public:
  PVPDebugToolEnemyProxy(const Enemy& enemy, const PVPDebugToolState& state);
  void Draw(IDebugDrawer& drawer) override;

 private:
  std::string Text();

  const Enemy& _enemy;
  const PVPDebugToolState& _state;
  HitRecord _hits;
};

class PVPDebugToolObstacleProxy final : public IDebugDrawable {
 public:
  PVPDebugToolObstacleProxy(const Obstacle& obstacle, const PVPDebugToolState& state)
      : _obstacle(obstacle), _state(state) {}
  void Draw(IDebugDrawer& drawer) override;

 private:
  const Obstacle& _obstacle;
  const PVPDebugToolState& _state;
};

class PVPDebugToolTrapProxy final : public IDebugDrawable {
 public:
  PVPDebugToolTrapProxy(const Trap& trap, const PVPDebugToolState& state) : _trap(trap), _state(state) {}
  void Draw(IDebugDrawer& drawer) override;

 private:
  const Trap& _trap;
  const PVPDebugToolState& _state;
};

// Draws where the perk that the local player is aiming would land.
class PVPDebugToolCurrentPlayerProxy final : public IDebugDrawable {
 public:
  PVPDebugToolCurrentPlayerProxy(const Domain& world, const PVPDebugToolState& state)
      : _world(world), _state(state) {}
  void Draw(IDebugDrawer& drawer) override;

 private:
  const Domain& _world;
  const PVPDebugToolState& _state;
};

}  // namespace kelpo
