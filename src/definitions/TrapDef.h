#pragma once

#include "definitions/BaseDef.h"
#include "definitions/Shapes.h"

namespace kelpo {

// An area that hurts the players who touch it. The match looks it up by name: black enemies leave a
// "FirePuddle", the freeze perk a "FrostPuddle".
struct TrapDef : BaseDef {
  std::int32_t UseDelayMs = 0;  // between two hits
  float DamagePerRound = 0;
  Optional<kelpo::Polygon> Polygon;  // stretched to Size
  Vector2 Pivot;
  std::int32_t LifetimeMs = 0;  // 0: the caller of Trap::Spawn decides
  Vector2 Size;
  String ActivateSound;
  String DeactivateSound;

  std::string Skeleton() const { return "rigs_traps_" + Name; }

  RECORD(TrapDef, "Brantix.Common.StaticData.Models", Id, Name, UseDelayMs, DamagePerRound, Polygon, Pivot,
         LifetimeMs, Size, ActivateSound, DeactivateSound)
};

}  // namespace kelpo
