#include "entities/MList.h"

#include <algorithm>
#include <stdexcept>

namespace kelpo {

void ListBase::SetByJoint(int jointId, const Value& item) {
  CheckJointId(jointId);
  SetItem(IndexOfJointId(jointId), item);
}

void ListBase::SetItem(int index, const Value& item) {
  if (ItemAt(index) == item) return;
  RemoveEntry(index);
  InsertItem(index, item);
}

void ListBase::RefillWith(const std::vector<Value>& items) {
  const int count = int(items.size());
  while (Count() > count) RemoveEntry(count);
  for (int i = 0; i < count; ++i) {
    if (i < Count()) {
      SetItem(i, items[std::size_t(i)]);
    } else {
      InsertItem(Count(), items[std::size_t(i)]);
    }
  }
}

const Value& ListBase::ItemAt(int index) const {
  if (index < 0 || index >= Count()) throw std::out_of_range("Index was out of range.");
  return Entries()[std::size_t(index)].Item;
}

}  // namespace kelpo
