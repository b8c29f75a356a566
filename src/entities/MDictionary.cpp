#include "entities/MDictionary.h"

#include <fmt/format.h>

#include <stdexcept>

#include "entities/ValueText.h"

namespace kelpo {

void DictionaryBase::SetByJoint(int jointId, const Value& item) {
  CheckJointId(jointId);
  SetAt(Value(Entries()[std::size_t(IndexOfJointId(jointId))].Key), item);
}

void DictionaryBase::AddWithJointId(int jointId, const Value& key, const Value& item) {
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
  AddWithJointId(NextJointId(), key, item);
}

const Value& DictionaryBase::Require(const Value& key) const {
  const int index = IndexOfKey(key);
  if (index < 0) throw std::out_of_range(fmt::format("Key {} wasn't found in {}", TextOf(key), ToString()));
  return Entries()[std::size_t(index)].Item;
}

}  // namespace kelpo
