#pragma once

#include <span>
#include <vector>

#include "entities/Metatype.h"
#include "entities/PrimitiveCollection.h"

namespace kelpo {

class ReplicaReader;
class ReplicaWriter;
struct WireForm;

// How the state of one entity class stands on the wire: a slot for every key up to the highest in the table.
// It follows from the table and the class's properties and is made once.
class StateForm {
 public:
  struct Slot {
    const PropertyJoint* Joint = nullptr;  // none: nil
    const WireForm* Form = nullptr;        // none: an entity
  };

  static const StateForm& Of(const Metatype& type);

  std::span<const Slot> Slots() const { return _slots; }
  // Of what stands behind the entity's two numbers.
  std::size_t Count() const { return _isCollection ? (_items.Key == nullptr ? 3 : 4) : _slots.size(); }

  // A collection stands as its counter of joint ids, the joint ids, the items and, in a dictionary, keys
  // before items.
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
