#include "skeletons/RigSkeletonDescriptor.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <cctype>

#include "client/contexts/PlayerDescriptor.h"
#include "definitions/BackPackDef.h"
#include "definitions/PlayerDef.h"
#include "definitions/SkinDef.h"
#include "definitions/WeaponDef.h"

namespace kelpo {

namespace {

using Attachment = Optional<PlayerSkeletonAttachment>;
using Side = PlayerRigSkeletonDescriptor::Side;

// All slots that can hold equipment. The body shows nothing in them.
constexpr PlayerSkeletonSlot EquipmentSlots[] = {
    PlayerSkeletonSlot::FrontRange,     PlayerSkeletonSlot::FrontMeleeSide,
    PlayerSkeletonSlot::FrontMeleeDown, PlayerSkeletonSlot::FrontMeleeDownDropped,
    PlayerSkeletonSlot::FrontMeleeMenu, PlayerSkeletonSlot::MeleeOnBack,
    PlayerSkeletonSlot::RangeOnBack,    PlayerSkeletonSlot::BackRange,
    PlayerSkeletonSlot::BackMeleeUp,    PlayerSkeletonSlot::BackMeleeUpDropped,
    PlayerSkeletonSlot::BackPack};

void Add(Side& side, const PlayerDef& player, std::initializer_list<Attachment> attachments) {
  for (const Attachment& attachment : attachments) {
    if (!attachment) continue;
    side.ChangeableAttachments.push_back({player.SlotNames.At(attachment->Slot), attachment->AttachmentName});
  }
}

void Enable(Side& side, const Attachment& attachment) {
  if (attachment) side.EnableAttachmentNames.push_back(attachment->AttachmentName);
}

// At first, one weapon is in the player's hand, the other one on the back. Either may be missing.
void AddWeapon(PlayerRigSkeletonDescriptor& hero, const PlayerDescriptor& player, const WeaponDef* weapon,
               bool isInHand) {
  if (weapon == nullptr) return;
  const WeaponSkeletonDescription& it = *weapon->SkeletonDescription;
  hero.Resources.push_back(it.Skeleton());
  Add(hero.Front, *player.PlayerDef,
      {it.FrontRangeSide, it.FrontRangeDiagonal, it.FrontRangeDown, it.FrontRangeOnBack, it.FrontMeleeSide,
       it.FrontMeleeDown, it.FrontMeleeDownDropped, it.FrontMeleeMenu, it.FrontMeleeOnBack});
  Add(hero.Back, *player.PlayerDef,
      {it.BackRangeUp, it.BackRangeOnBack, it.BackMeleeUp, it.BackMeleeUpDropped, it.BackMeleeOnBack});
  Enable(hero.Front, isInHand ? it.FrontCurrentAttachment() : it.FrontSecondaryAttachment());
  Enable(hero.Back, isInHand ? it.BackCurrentAttachment() : it.BackSecondaryAttachment());
}

void AddBackpack(PlayerRigSkeletonDescriptor& hero, const PlayerDescriptor& player) {
  if (player.BackPackDef == nullptr) return;
  const BackpackSkeletonDescription& it = *player.BackPackDef->SkeletonDescription;
  hero.Resources.push_back(it.Skeleton());
  Add(hero.Front, *player.PlayerDef, {it.FrontAttachment});
  Add(hero.Back, *player.PlayerDef, {it.BackAttachment});
  Enable(hero.Front, it.FrontAttachment);
  Enable(hero.Back, it.BackAttachment);
}

std::string Join(const std::vector<SlotAttachmentPair>& pairs) {
  std::string text;
  for (const auto& [slot, attachment] : pairs) text += (text.empty() ? "" : "_") + attachment + "_" + slot;
  return text;
}

std::string KeyOf(const PlayerRigSkeletonDescriptor& it, bool isForUI) {
  static constexpr const char* Types[] = {"None", "Front", "Back", "FrontAndBack"};
  return fmt::format("{}_{}_{}_{}_{}_{}_{}", isForUI ? "True" : "False", Types[static_cast<int>(it.Type)],
                     it.SkinName, fmt::join(it.Resources, "_"), fmt::join(it.ExcludedSlotNames, "_"),
                     Join(it.Front.ChangeableAttachments), Join(it.Back.ChangeableAttachments));
}

}  // namespace

std::shared_ptr<const StaticRigSkeletonDescriptor> StaticRigSkeletonDescriptor::FromResourceId(
    std::string resourceId) {
  std::ranges::transform(resourceId, resourceId.begin(),
                         [](unsigned char letter) { return std::tolower(letter); });
  const auto descriptor = std::make_shared<StaticRigSkeletonDescriptor>();
  descriptor->Key = resourceId;
  descriptor->Resources = {std::move(resourceId)};
  return descriptor;
}

std::shared_ptr<const PlayerRigSkeletonDescriptor> PlayerRigSkeletonDescriptor::FromDescription(
    const PlayerDescriptor& player, RigSkeletonType type, bool isForUI) {
  const PlayerDef& common = *player.PlayerDef;
  const auto hero = std::make_shared<PlayerRigSkeletonDescriptor>();
  hero->Type = type;
  hero->SkinName = player.SkinDef->Name;
  hero->Resources = {player.SkinDef->Skeleton()};
  if (isForUI)
    hero->ExcludedSlotNames.assign(common.ExcludedRigSlotsForUi.begin(), common.ExcludedRigSlotsForUi.end());
  for (const PlayerSkeletonSlot slot : EquipmentSlots)
    hero->ExcludedSlotNames.push_back(common.SlotNames.At(slot));

  AddWeapon(*hero, player, player.StandardWeaponDef, true);
  AddWeapon(*hero, player, player.UltimateWeaponDef, false);
  AddBackpack(*hero, player);
  hero->Key = KeyOf(*hero, isForUI);
  return hero;
}

}  // namespace kelpo
