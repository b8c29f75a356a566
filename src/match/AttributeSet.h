#pragma once

#include <map>
#include <optional>
#include <vector>

#include "definitions/BaseInventoryItemDef.h"
#include "foundation/Mathf.h"

namespace kelpo {

// How an item changes an attribute at a certain level.
struct AttributeModifier {
  AttributeModifier(int level, const AttributeModifierDef& def);

  float CalculateCurrentValue(float baseValue, float currentValue) const;

  const AttributeModifierDef* Def;
  float Value;

  friend bool operator==(const AttributeModifier&, const AttributeModifier&) = default;
};

// One attribute of a weapon, a perk or a player. Its values are clamped to the bounds in its definition.
class Attribute {
 public:
  // If `baseValue` is absent, the one of the definition is used.
  Attribute(std::optional<float> baseValue, const AttributeDef& def);

  float BaseValue() const { return _baseValue; }
  float CurrentValue() const { return _currentValue; }

  // Modifiers take effect in the order of these calls. A modifier that is already applied, or is for another
  // attribute, is ignored.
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

// All attributes of one owner. Client and server each compute them from the same definitions.
class AttributeSet {
 public:
  explicit AttributeSet(const Map<AttributeType, float>& baseValues);
  // The attributes of an item at this level.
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

// The attributes of an item in a match. They are computed when they are first read, and again when the item's
// definition or level has changed: a client receives these one after the other.
class ItemAttributes {
 public:
  float GetCurrentValue(AttributeType type, const BaseInventoryItemWithAttributesDef& item, int level);

 private:
  std::optional<AttributeSet> _attributes;
  const BaseInventoryItemWithAttributesDef* _item = nullptr;
  int _level = 0;
};

}  // namespace kelpo
