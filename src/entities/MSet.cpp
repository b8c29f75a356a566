#include "entities/MSet.h"

namespace kelpo {

void SetBase::SetByJoint(int jointId, const Value& item) {
  CheckJointId(jointId);
  RemoveEntry(IndexOfJointId(jointId));
  AddItem(item);
}

void SetBase::AddReceived(int, const Entry& entry) {
  RemoveItem(entry.Item);  // if it is present, it gets the new id
  InsertEntry(Count(), {entry.Item, {}, entry.JointId});
}

bool SetBase::AddItem(const Value& item) {
  if (ContainsItem(item)) return false;
  InsertEntry(Count(), {item, {}, NextJointId()});
  return true;
}

bool SetBase::RemoveItem(const Value& item) {
  const int index = IndexOf(&Entry::Item, item);
  if (index >= 0) RemoveEntry(index);
  return index >= 0;
}

}  // namespace kelpo
