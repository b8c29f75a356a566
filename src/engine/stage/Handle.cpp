#include "engine/stage/Handle.h"

#include <utility>

namespace kelpo {

std::vector<AnyHandle::Slot> AnyHandle::_slots(1);
std::vector<std::uint32_t> AnyHandle::_freeSlots;

StageItem::StageItem() {
  if (AnyHandle::_freeSlots.empty()) {
    _slot = static_cast<std::uint32_t>(AnyHandle::_slots.size());
    AnyHandle::_slots.emplace_back();
  } else {
    _slot = AnyHandle::_freeSlots.back();
    AnyHandle::_freeSlots.pop_back();
  }
  AnyHandle::_slots[_slot].Item = this;
}

void StageItem::InvalidateHandles() {
  if (IsGone()) return;
  const std::uint32_t slot = std::exchange(_slot, 0);
  AnyHandle::_slots[slot].Item = nullptr;
  ++AnyHandle::_slots[slot].Age;
  AnyHandle::_freeSlots.push_back(slot);
}

AnyHandle::AnyHandle(const StageItem* item) {
  if (item == nullptr || item->IsGone()) return;
  _slot = item->_slot;
  _age = _slots[_slot].Age;
}

void AnyHandle::FollowCopy() {
  const StageItem* item = Item();
  if (item != nullptr && item->_copy != nullptr) *this = AnyHandle(item->_copy);
}

}  // namespace kelpo
