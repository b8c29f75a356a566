#pragma once

#include <span>
#include <vector>

#include "entities/Metatype.h"
#include "entities/PrimitiveCollection.h"

namespace kelpo {

class ReplicaReader;
class ReplicaWriter;
struct WireForm;

// The order of an entity class's members in a state: one slot for every key up to the highest one in the wire
// table. It is derived once from this table and the class's properties.
class StateForm {
 public:
  struct Slot {
    const PropertyJoint* Joint = nullptr;  // null: no member has this key, so nil is written
    const WireForm* Form = nullptr;        // null: the member is a link to an entity
  };

  static const StateForm& Of(const Metatype& type);

  std::span<const Slot> Slots() const { return _slots; }
  // The number of values that follow the entity's two ids.
  std::size_t Count() const { return _isCollection ? (_items.Key == nullptr ? 3 : 4) : _slots.size(); }

  // A collection is written as the last joint id that it gave, the joint ids of the items, in a dictionary
  // the keys, and the items.
  bool IsCollection() const { return _isCollection; }
  void WriteItems(ReplicaWriter& to, const PrimitiveCollection& collection) const;
  void ReadItems(ReplicaReader& from, std::size_t count, PrimitiveCollection& collection) const;

 private:
  explicit StateForm(const Metatype& type);

  std::vector<Slot> _slots;
  bool _isCollection = false;
  PrimitiveCollection::ItemTypes _items{};
  const WireForm* _itemForm = nullptr;
  const WireForm* _keyForm = nullptr;
};

}  // namespace kelpo
