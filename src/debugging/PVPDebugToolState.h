#pragma once

#include "protocol/Form.h"

namespace kelpo {

// What the developers' tools show of a match. Each member is a toggle of its name, in this order.

struct PVPDebugToolCommonState {
  bool ShowGrid = false;
  bool ShowObstacles = false;
  bool ShowTraps = false;
  bool ShowZombieMultiplier = false;

  RECORD(PVPDebugToolCommonState, "Game.Client.Plinth.DebugTools", ShowGrid, ShowObstacles, ShowTraps,
         ShowZombieMultiplier)
};

struct PVPDebugToolPlayerState {
  bool ShowHealth = false;
  bool ShowDamage = false;
  bool ShowSpeed = false;
  bool ShowHits = false;
  bool ShowPerkCooldown = false;
  bool ShowPerkRadius = false;
  bool ShowPerkDistance = false;
  bool ShowOtherPerkDuration = false;

  RECORD(PVPDebugToolPlayerState, "Game.Client.Plinth.DebugTools", ShowHealth, ShowDamage, ShowSpeed,
         ShowHits, ShowPerkCooldown, ShowPerkRadius, ShowPerkDistance, ShowOtherPerkDuration)
};

struct PVPDebugToolPlayerEquipmentState {
  bool ShowPlayerId = false;
  bool ShowItemName = false;
  bool ShowItemLevel = false;
  bool ShowItemId = false;
  bool ShowItemType = false;

  RECORD(PVPDebugToolPlayerEquipmentState, "Game.Client.Plinth.DebugTools", ShowPlayerId, ShowItemName,
         ShowItemLevel, ShowItemId, ShowItemType)
};

struct PVPDebugToolPlayerShapeState {
  bool ShowClientPosition = false;  // these two need ShowRadius
  bool ShowServerPosition = false;
  bool ShowRadius = false;
  bool ShowMoveDirection = false;
  bool ShowAttackRadius = false;
  bool ShowAttackCone = false;
  bool ShowAgrAreas = false;
  bool ShowPerkRadius = false;  // where an aimed perk would land

  RECORD(PVPDebugToolPlayerShapeState, "Game.Client.Plinth.DebugTools", ShowClientPosition,
         ShowServerPosition, ShowRadius, ShowMoveDirection, ShowAttackRadius, ShowAttackCone, ShowAgrAreas,
         ShowPerkRadius)
};

struct PVPDebugToolZombieState {
  bool ShowHealth = false;
  bool ShowDamage = false;
  bool ShowSpeed = false;
  bool ShowHits = false;

  RECORD(PVPDebugToolZombieState, "Game.Client.Plinth.DebugTools", ShowHealth, ShowDamage, ShowSpeed,
         ShowHits)
};

struct PVPDebugToolZombieShapeState {
  bool ShowRadius = false;
  bool ShowAttackRadius = false;
  bool ShowMoveDirection = false;

  RECORD(PVPDebugToolZombieShapeState, "Game.Client.Plinth.DebugTools", ShowRadius, ShowAttackRadius,
         ShowMoveDirection)
};

struct PVPDebugToolState {
  PVPDebugToolCommonState Common;
  PVPDebugToolPlayerState Player;
  PVPDebugToolPlayerEquipmentState Equipment;
  PVPDebugToolPlayerShapeState PlayerShape;
  PVPDebugToolZombieState Zombie;
  PVPDebugToolZombieShapeState ZombieShape;
};

template <Record TState>
bool HasAnyShowFlags(const TState& state) {
  return !(state == TState());
}

}  // namespace kelpo
