#pragma once

#include "protocol/Record.h"

namespace kelpo {

// The slots of the character's skeleton that equipment uses.
ENUMERATION(PlayerSkeletonSlot, "Game.Common.StaticData.Models", FrontRange = 0, FrontMeleeSide,
            FrontMeleeDown, FrontMeleeDownDropped, FrontMeleeMenu, BackRange, BackMeleeUp, BackMeleeUpDropped,
            MeleeOnBack, RangeOnBack, BackPack, Spare1, Spare2, Spare3)

// An attachment, by its names in the skeleton.
struct SkeletonAttachment {
  String SlotName;
  String AttachmentName;
};

struct PlayerSkeletonAttachment {
  PlayerSkeletonSlot Slot{};
  String AttachmentName;

  SkeletonAttachment ToSkeletonAttachment(const Map<PlayerSkeletonSlot, String>& slotNames) const {
    return {slotNames.At(Slot), AttachmentName};
  }

  RECORD(PlayerSkeletonAttachment, "Game.Common.StaticData.Models", Slot, AttachmentName)
};

}  // namespace kelpo
