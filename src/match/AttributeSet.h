#pragma once

#include <map>
#include <optional>
#include <vector>

#include "definitions/BaseInventoryItemDef.h"
#include "foundation/Mathf.h"

namespace kelpo {

// How an item of some level changes an attribute.
struct AttributeModifier {
  AttributeModifier(int level, const AttributeModifierDef& def);

  float CalculateCurrentValue(float baseValue, float currentValue) const;

  const AttributeModifierDef* Def;
  float Value;

  friend bool operator==(const AttributeModifier&, const AttributeModifier&) = default;
};

// A number of a weapon, a perk or a player. It always stays within the bounds of its definition.
class Attribute {
 public:
  // Without a base value, the definition's.
  Attribute(std::optional<float> baseValue, const AttributeDef& def);

  float BaseValue() const { return _baseValue; }
  float CurrentValue() const { return _currentValue; }

  // In the order in which they are applied, each once. Those of other attributes change nothing.
  void ApplyModifier(const AttributeModifier& modifier);
  void CancelModifier(const AttributeModifier& modifier);

 private:
  float Bounded(float value) const;
  void Recalculate();

  const AttributeDef* _def;
  float _baseValue;
  float _currentValue;
  std::vector<AttributeModifier> _modifiers;
};

// All that there are, for one owner. Each side makes them from the same definitions.
class AttributeSet {
 public:
  explicit AttributeSet(const Map<AttributeType, float>& baseValues);
  // Those of an item, as its level changes them.
  AttributeSet(const BaseInventoryItemWithAttributesDef& item, int level);

  float GetCurrentValue(AttributeType type) const;  // 0 for one without a definition

  void ApplyAttributeModifiers(const BaseInventoryItemDef& item, int level) {
    ForEachModifier(item, level, &Attribute::ApplyModifier);
  }
  void CancelAttributeModifiers(const BaseInventoryItemDef& item, int level) {
    ForEachModifier(item, level, &Attribute::CancelModifier);
  }

 private:
  using Change = void (Attribute::*)(const AttributeModifier&);
  void ForEachModifier(const BaseInventoryItemDef& item, int level, Change change);

  std::map<AttributeType, Attribute> _attributes;
};

// The attributes of an item in a match, made when they are first read, and anew when the item turns out to be
// another one: a client hears of its kind and of its level one after the other.
class ItemAttributes {
 public:
  float GetCurrentValue(AttributeType type, const BaseInventoryItemWithAttributesDef& item, int level);

 private:
  std::optional<AttributeSet> _attributes;
  const BaseInventoryItemWithAttributesDef* _item = nullptr;
  int _level = 0;
};

}  // namespace kelpo
