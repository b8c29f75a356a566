#pragma once

#include "protocol/Record.h"

namespace kelpo {

ENUMERATION(StatusEffectType, "Game.Common.StaticData.Models", Bait = 1, FlamethrowerBurning, Freeze, Ink,
            Shield, Stun)

// The sounds of a status effect on a player; an empty one isn't played.
struct StatusEffectDef {
  StatusEffectType Type{};
  String ActivateSound;
  String DeactivateSound;
  String OnPlayerSound;  // a loop that only this player hears
  String AvatarSound;    // the character's reaction

  RECORD(StatusEffectDef, "Game.Common.StaticData.Models", Type, ActivateSound, DeactivateSound,
         OnPlayerSound, AvatarSound)
};

}  // namespace kelpo
