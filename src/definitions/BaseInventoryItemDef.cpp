#include "definitions/BaseInventoryItemDef.h"

#include "definitions/BaseDataFacade.h"

namespace kelpo {

const ItemUpgradeDef& BaseInventoryItemDef::UpgradeDef() const {
  return BaseDataFacade::Instance().ItemUpgradeDefs[UpgradeDefId];
}

Map<AttributeType, const AttributeModifierDef*> BaseInventoryItemDef::AttributeModifierDefs() const {
  Map<AttributeType, const AttributeModifierDef*> modifiers = Empty;
  for (const auto& [attribute, id] : AttributeModifierIds) {
    const AttributeModifierDef& modifier = BaseDataFacade::Instance().AttributeModifiers[id];
    if (modifiers.Find(modifier.AttributeType))
      ThrowKeyIsTaken(static_cast<std::int32_t>(modifier.AttributeType));
    modifiers.emplace_back(modifier.AttributeType, &modifier);
  }
  return modifiers;
}

}  // namespace kelpo
