#include "entities/MDictionary.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

namespace kelpo {

void DictionaryBase::SetByJoint(int jointId, const Value& item) {
  CheckJointId(jointId);
  SetAt(Value(Entries()[std::size_t(IndexOfJointId(jointId))].Key), item);
}

void DictionaryBase::ApplyItemEvent(const CollectionItemNetEvent& event) {
  const int index = IndexOfJointId(event.JointId);
  if (event.EventType == ItemEventType::Added) {
    if (index < 0) AddUnder(event.JointId, event.Key, event.Item);
  } else if (index >= 0) {
    RemoveEntry(index);
  }
}

void DictionaryBase::Reconcile(std::span<const Entry> received) {
  RemoveEntriesMissingIn(received);
  for (const Entry& entry : received) {
    if (IndexOfJointId(entry.JointId) < 0) AddUnder(entry.JointId, entry.Key, entry.Item);
  }
}

int DictionaryBase::IndexOfKey(const Value& key) const {
  const auto found = std::ranges::find(Entries(), key, &Entry::Key);
  return found == Entries().end() ? -1 : int(found - Entries().begin());
}

void DictionaryBase::AddUnder(int jointId, const Value& key, const Value& item) {
  if (IndexOfKey(key) >= 0) {
    throw std::invalid_argument("An item with the same key has already been added. Key: " + TextOf(key));
  }
  InsertEntry(Count(), {item, key, jointId});
}

void DictionaryBase::SetAt(const Value& key, const Value& item) {
  if (const int index = IndexOfKey(key); index >= 0) {
    if (Entries()[std::size_t(index)].Item == item) return;
    RemoveEntry(index);
  }
  AddUnder(NextJointId(), key, item);
}

const Value& DictionaryBase::Require(const Value& key, const std::string& keyText) const {
  const int index = IndexOfKey(key);
  if (index < 0) throw std::out_of_range(fmt::format("Key {} wasn't found in {}", keyText, ToString()));
  return Entries()[std::size_t(index)].Item;
}

}  // namespace kelpo
