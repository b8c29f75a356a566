#pragma once

#include <map>

#include "entities/CollectionItem.h"

namespace kelpo {

// Base class of replicated dictionaries. A value is never changed in place: its entry is removed, and another
// one is added with a new joint id.
class DictionaryBase : public PrimitiveCollection, public ISubEntity {
 public:
  void SetByJoint(int jointId, const Value& item) override;

 protected:
  void AddReceived(int, const Entry& entry) override { AddWithJointId(entry.JointId, entry.Key, entry.Item); }

  int IndexOfKey(const Value& key) const { return IndexOf(&Entry::Key, key); }
  void AddWithJointId(int jointId, const Value& key, const Value& item);
  void SetAt(const Value& key, const Value& item);
  const Value& Require(const Value& key) const;
};

template <typename TKey, typename T>
class MDictionary final : public DictionaryBase {
 public:
  ItemTypes GetItemTypes() const override { return ItemTypesOf<T, TKey>(); }
  typename ItemResult<T>::Type operator[](const TKey& key) const {
    return UnpackItem<T>(Require(Value(key)));
  }
  bool ContainsKey(const TKey& key) const { return IndexOfKey(Value(key)) >= 0; }
  bool TryGetValue(const TKey& key, T& item) const {
    const int index = IndexOfKey(Value(key));
    item = index < 0 ? T{} : UnpackItem<T>(Entries()[std::size_t(index)].Item);
    return index >= 0;
  }
  std::vector<TKey> Keys() const {
    std::vector<TKey> keys;
    for (const Entry& entry : Entries()) keys.push_back(entry.Key.template As<TKey>());
    return keys;
  }
  // Iterates over the values.
  ItemIterator<T> begin() const { return ItemIterator<T>(*this); }
  std::default_sentinel_t end() const { return {}; }

  // Throws if the key is present already.
  void Add(const TKey& key, const T& item) { AddWithJointId(NextJointId(), Value(key), PackItem(item)); }
  void Set(const TKey& key, const T& item) { SetAt(Value(key), PackItem(item)); }
  bool Remove(const TKey& key) {
    const int index = IndexOfKey(Value(key));
    if (index >= 0) RemoveEntry(index);
    return index >= 0;
  }
  void RemoveAll(const std::function<bool(const T&)>& predicate) {
    RemoveEntriesWhere([&](const Entry& entry) { return predicate(UnpackItem<T>(entry.Item)); });
  }
  // Sets every pair. Keys that aren't among the items stay as they are.
  void Refill(const std::map<TKey, T>& items) {
    for (const auto& [key, item] : items) Set(key, item);
  }
};

}  // namespace kelpo
