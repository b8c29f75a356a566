#pragma once

#include <utility>
#include <vector>

#include "entities/CollectionItem.h"
#include "foundation/Collections.h"

namespace kelpo {

// Base class of replicated lists.
class ListBase : public PrimitiveCollection, public ISubEntity {
 public:
  void RemoveAt(int index) { RemoveEntry(index); }

  void SetByJoint(int jointId, const Value& item) override;

 protected:
  void InsertItem(int index, Value item) { InsertEntry(index, {std::move(item), {}, NextJointId()}); }
  void SetItem(int index, const Value& item);
  void RefillWith(const std::vector<Value>& items);
  const Value& ItemAt(int index) const;

  void AddReceived(int index, const Entry& entry) override {
    InsertEntry(index, {entry.Item, {}, entry.JointId});
  }
  bool IsOrdered() const override { return true; }
};

// An ordered collection of entities (`MList<Weapon*>`) or plain values. It is created together with the
// entity that has a property for it:
//
//     Property<MList<Weapon*>*> Weapons{this, "Weapons", Replicated};
template <typename T>
class MList final : public ListBase {
 public:
  ItemTypes GetItemTypes() const override { return ItemTypesOf<T>(); }
  typename ItemResult<T>::Type operator[](int index) const { return UnpackItem<T>(ItemAt(index)); }
  ItemIterator<T> begin() const { return ItemIterator<T>(*this); }
  std::default_sentinel_t end() const { return {}; }

  void Add(const T& item) { InsertItem(Count(), PackItem(item)); }
  void AddRange(const std::ranges::input_range auto& items) {
    ForEach(items, [this](const T& item) { Add(item); });
  }
  void Insert(int index, const T& item) { InsertItem(index, PackItem(item)); }
  // Does nothing if the item is equal; otherwise the new one gets a new joint id.
  void Set(int index, const T& item) { SetItem(index, PackItem(item)); }
  int IndexOf(const T& item) const { return PrimitiveCollection::IndexOf(&Entry::Item, PackItem(item)); }
  bool Contains(const T& item) const { return IndexOf(item) >= 0; }
  bool Remove(const T& item) {
    const int index = IndexOf(item);
    if (index >= 0) RemoveAt(index);
    return index >= 0;
  }
  void RemoveAll(const std::function<bool(const T&)>& predicate) {
    RemoveEntriesWhere([&](const Entry& entry) { return predicate(UnpackItem<T>(entry.Item)); });
  }
  // Makes the list equal to the items, changing only what differs.
  void Refill(const std::vector<T>& items) {
    std::vector<Value> values;
    for (const T& item : items) values.push_back(PackItem(item));
    RefillWith(values);
  }
};

}  // namespace kelpo
