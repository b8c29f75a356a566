#include "screens/arsenal/StatInfoFormatter.h"

#include <array>

#include "definitions/BaseDataFacade.h"
#include "definitions/PerkDef.h"
#include "definitions/PlayerDef.h"
#include "foundation/TextFormat.h"
#include "match/AttributeSet.h"

namespace kelpo {
namespace {

// A backpack modifies the player's attributes; other items have attributes of their own.
const Map<AttributeType, float>& BaseValuesOf(const BaseInventoryItemDef& def) {
  const auto* item = dynamic_cast<const BaseInventoryItemWithAttributesDef*>(&def);
  return item != nullptr ? item->AttributeBaseValues
                         : BaseDataFacade::Instance().PlayerDef->AttributeBaseValues;
}

StatInfo TargetOf(const PerkDef& perk) {
  static constexpr std::array Names = {"PERK_TARGET_ALL", "PERK_TARGET_ZOMBIES", "PERK_TARGET_PLAYERS",
                                       "PERK_TARGET_NO_TARGET", "PERK_TARGET_SELF"};
  return {{.Name = "TARGET_CHARACTERISTIC_TXT", .Icon = "Stats/PerkTarget"},
          Names.at(static_cast<std::size_t>(perk.Target)),
          ""};
}

}  // namespace

std::vector<StatInfo> GetGameItemStatInfos(const BaseInventoryItemDef& def, int level, bool isLocked) {
  std::vector<StatInfo> stats;
  if (def.ItemType() == InventoryItemType::Skin) return stats;

  const auto modifiers = def.AttributeModifierDefs();
  for (const AttributeType type : def.AttributesForArsenal) {
    const AttributeDef& attribute = BaseDataFacade::Instance().Attributes[type];
    const auto show = [&](int atLevel) {
      const float* base = BaseValuesOf(def).Find(type);
      Attribute value(base == nullptr ? std::nullopt : std::optional(*base), attribute);
      if (const auto* modifier = modifiers.Find(type)) value.ApplyModifier({atLevel, **modifier});
      return FormatText(attribute.ArsenalFormat, {value.CurrentValue()});
    };
    const std::string now = show(level), next = isLocked ? now : show(level + 1);
    stats.push_back({attribute.Info.value_or(DescriptiveInfo()), now, next == now ? "" : next});
  }
  if (const auto* perk = dynamic_cast<const PerkDef*>(&def)) stats.push_back(TargetOf(*perk));
  return stats;
}

}  // namespace kelpo
