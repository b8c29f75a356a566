#include "match/AttributeSet.h"

#include <algorithm>

#include "definitions/BaseDataFacade.h"

namespace kelpo {

AttributeModifier::AttributeModifier(int level, const AttributeModifierDef& def)
    : Def(&def), Value(def.LevelValues.at(std::max(0, std::min(level, int(def.LevelValues.size()) - 1)))) {}

float AttributeModifier::CalculateCurrentValue(float baseValue, float currentValue) const {
  switch (Def->ActionType) {
    case AttributeModifierActionType::Multiple:
      return Value * baseValue + currentValue;
    case AttributeModifierActionType::Additive:
      return Value + currentValue;
    default:
      return Value;
  }
}

Attribute::Attribute(std::optional<float> baseValue, const AttributeDef& def)
    : _def(&def), _baseValue(Bounded(baseValue.value_or(def.BaseValue))), _currentValue(_baseValue) {}

void Attribute::ApplyModifier(const AttributeModifier& modifier) {
  if (modifier.Def->AttributeType != _def->Type) return;
  if (std::ranges::find(_modifiers, modifier) != _modifiers.end()) return;
  _modifiers.push_back(modifier);
  Recalculate();
}

void Attribute::CancelModifier(const AttributeModifier& modifier) {
  if (std::erase(_modifiers, modifier) > 0) Recalculate();
}

float Attribute::Bounded(float value) const {
  return Mathf::Max(_def->MinValue, Mathf::Min(value, _def->MaxValue));
}

void Attribute::Recalculate() {
  _currentValue = _baseValue;
  for (const AttributeModifier& modifier : _modifiers)
    _currentValue = Bounded(modifier.CalculateCurrentValue(_baseValue, _currentValue));
}

AttributeSet::AttributeSet(const Map<AttributeType, float>& baseValues) {
  for (const AttributeDef& def : BaseDataFacade::Instance().Attributes) {
    const float* const own = baseValues.Find(def.Type);
    _attributes.try_emplace(def.Type, own == nullptr ? std::nullopt : std::optional(*own), def);
  }
}

AttributeSet::AttributeSet(const BaseInventoryItemWithAttributesDef& item, int level)
    : AttributeSet(item.AttributeBaseValues) {
  ApplyAttributeModifiers(item, level);
}

float AttributeSet::GetCurrentValue(AttributeType type) const {
  const auto found = _attributes.find(type);
  return found == _attributes.end() ? 0 : found->second.CurrentValue();
}

void AttributeSet::ForEachModifier(const BaseInventoryItemDef& item, int level, Change change) {
  for (const auto& [type, def] : item.AttributeModifierDefs()) {
    const auto found = _attributes.find(type);
    if (found != _attributes.end()) (found->second.*change)({level, *def});
  }
}

float ItemAttributes::GetCurrentValue(AttributeType type, const BaseInventoryItemWithAttributesDef& item,
                                      int level) {
  if (_item != &item || _level != level) _attributes.emplace(item, level);
  _item = &item;
  _level = level;
  return _attributes->GetCurrentValue(type);
}

}  // namespace kelpo
