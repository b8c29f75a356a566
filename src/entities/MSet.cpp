#include "entities/MSet.h"

#include <algorithm>

namespace kelpo {

void SetBase::SetByJoint(int jointId, const Value& item) {
  CheckJointId(jointId);
  RemoveEntry(IndexOfJointId(jointId));
  AddItem(item);
}

void SetBase::ApplyItemEvent(const CollectionItemNetEvent& event) {
  if (event.EventType == ItemEventType::Added) {
    AddByJointId(event.Item, event.JointId);
  } else if (const int index = IndexOfJointId(event.JointId); index >= 0) {
    RemoveEntry(index);
  }
}

void SetBase::Reconcile(std::span<const Entry> received) {
  RemoveEntriesMissingIn(received);
  for (const Entry& entry : received) AddByJointId(entry.Item, entry.JointId);
}

bool SetBase::AddItem(const Value& item) {
  if (ContainsItem(item)) return false;
  InsertEntry(Count(), {item, {}, NextJointId()});
  return true;
}

bool SetBase::RemoveItem(const Value& item) {
  const int index = IndexOfItem(item);
  if (index >= 0) RemoveEntry(index);
  return index >= 0;
}

int SetBase::IndexOfItem(const Value& item) const {
  const auto found = std::ranges::find(Entries(), item, &Entry::Item);
  return found == Entries().end() ? -1 : int(found - Entries().begin());
}

void SetBase::AddByJointId(const Value& item, int jointId) {
  if (IndexOfJointId(jointId) >= 0) return;
  RemoveItem(item);  // an item has one id: the new one
  InsertEntry(Count(), {item, {}, jointId});
}

}  // namespace kelpo
