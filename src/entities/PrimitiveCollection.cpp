#include "entities/PrimitiveCollection.h"

#include <fmt/format.h>

#include <algorithm>
#include <limits>
#include <stdexcept>

#include "entities/Container.h"
#include "entities/Dispatcher.h"

namespace kelpo {
namespace {

Entity* EntityIn(const Value& item) {
  Entity* const* entity = item.If<Entity*>();
  return entity == nullptr ? nullptr : *entity;
}

}  // namespace

PrimitiveCollection::Cursor::Cursor(const PrimitiveCollection& collection)
    : _place{&collection, collection.Node == nullptr ? 0 : collection.Node->DynamicJointUk} {
  Begin();
  Next();
}

void PrimitiveCollection::Cursor::End() {
  Cursor** cursor = &_place.Collection->_cursors;
  while (*cursor != this) cursor = &(*cursor)->_next;
  *cursor = _next;
}

void PrimitiveCollection::Cursor::Next() {
  do ++_place.Index;
  while (!IsOver() && _place.Collection->_entries[std::size_t(_place.Index)].JointId < _place.NewestId);
}

void PrimitiveCollection::AdjustCursors(int index, int by) {
  for (Cursor* cursor = _cursors; cursor != nullptr; cursor = cursor->_next) {
    if (index <= cursor->_place.Index) cursor->_place.Index += by;
  }
}

void PrimitiveCollection::Clear() {
  while (!_entries.empty()) RemoveEntry(IsOrdered() ? Count() - 1 : 0);
  NotifyRules({CollectionChange::Cleared, this});
  if (Node->CanSendNetEvents()) Node->Dispatcher->Log.Add(CollectionSimpleNetEvent{}, this);
}

Value PrimitiveCollection::GetByJoint(int jointId) const {
  CheckJointId(jointId);
  return _entries[std::size_t(IndexOfJointId(jointId))].Item;
}

void PrimitiveCollection::CheckJointId(int jointId) const {
  if (IndexOfJointId(jointId) >= 0) return;
  throw std::invalid_argument(
      fmt::format("{}. Element with jointId={} was not found.", Node->Metatype->ReadableName, jointId));
}

// In an ordered collection, a conflict is an error. Others ignore it, as the result is the same.
void PrimitiveCollection::ApplyItemEvent(const CollectionItemNetEvent& event) {
  const int index = IndexOfJointId(event.JointId);
  switch (event.EventType) {
    case ItemEventType::Added:
      Node->DynamicJointUk = std::min(Node->DynamicJointUk, event.JointId);  // both sides must count alike
      if (index < 0 || IsOrdered()) AddReceived(event.Index, {event.Item, event.Key, event.JointId});
      return;
    case ItemEventType::Removed:
      if (IsOrdered()) CheckJointId(event.JointId);
      if (index >= 0) RemoveEntry(index);
      return;
  }
  throw std::out_of_range("EventType");
}

void PrimitiveCollection::Reconcile(std::span<const Entry> received) {
  RemoveEntriesWhere(
      [&](const Entry& entry) { return std::ranges::find(received, entry) == received.end(); });
  int place = 0;
  for (const Entry& entry : received) {
    if (IndexOfJointId(entry.JointId) < 0) AddReceived(std::min(place, Count()), entry);
    const int index = IndexOfJointId(entry.JointId);
    if (index < place) continue;  // listed twice
    MoveEntry(index, place);
    ++place;
  }
}

void PrimitiveCollection::EntityDestroyed(Entity& entity) {
  RemoveEntriesWhere([&](const Entry& entry) { return EntityIn(entry.Item) == &entity; });
}

int PrimitiveCollection::NextJointId() {
  do {
    if (Node->DynamicJointUk == std::numeric_limits<int>::min())
      throw std::overflow_error(ToString() + " has no joint ids left");
    --Node->DynamicJointUk;
  } while (IndexOfJointId(Node->DynamicJointUk) >= 0);
  return Node->DynamicJointUk;
}

void PrimitiveCollection::InsertEntry(int index, Entry entry) {
  if (index < 0 || index > Count()) throw std::out_of_range("Index must be within the bounds of the List.");
  if (entry.JointId >= -1) throw std::out_of_range("An item's joint id must be below -1");
  if (!GetItemTypes().Accept(entry)) throw InvalidCast("Specified cast is not valid.");
  Entity* const entity = EntityIn(entry.Item);
  if (entity != nullptr && entity->Node == nullptr) throw std::invalid_argument("The item isn't in a world");
  if (IndexOfJointId(entry.JointId) >= 0) {
    throw std::invalid_argument(fmt::format("{}. Element with jointId={} already exists.",
                                            Node->Metatype->ReadableName, entry.JointId));
  }

  _entries.insert(_entries.begin() + index, entry);
  AdjustCursors(index, 1);
  if (entity != nullptr) {
    UpdateItemProperties(*entity, entry.JointId, index, entry.Key);
    Node->AttachSource(entry.JointId, nullptr, *entity->Node);
    entity->Node->AddDestroyListener(*Node);
  }
  Report(ItemEventType::Added, index, entry);
}

void PrimitiveCollection::RemoveEntry(int index) {
  if (index < 0 || index >= Count()) throw std::out_of_range("Index was out of range.");

  const Entry entry = std::move(_entries[std::size_t(index)]);
  _entries.erase(_entries.begin() + index);
  AdjustCursors(index, -1);
  Entity* const entity = EntityIn(entry.Item);
  if (entity != nullptr) {
    UpdateItemProperties(*entity, 0, 0, {});
    if (!Holds(entity)) entity->Node->RemoveDestroyListener(*Node);
    Node->DetachSource(entry.JointId, nullptr, *entity->Node);
  }
  Report(ItemEventType::Removed, index, entry);
  // After the reports, so that the listeners still see a living entity.
  if (entity != nullptr && !IsSet() && (Node->IsOwning || entity->Node->Metatype->IsSubEntity())) {
    Node->Container->Destroy(entity);
  }
}

void PrimitiveCollection::MoveEntry(int from, int to) {
  const auto first = _entries.begin() + std::min(from, to);
  const auto last = _entries.begin() + std::max(from, to) + 1;
  std::rotate(first, from < to ? first + 1 : last - 1, last);
}

void PrimitiveCollection::RemoveEntriesWhere(const std::function<bool(const Entry&)>& predicate) {
  std::vector<int> leaving;
  for (const Entry& entry : _entries) {
    if (predicate(entry)) leaving.push_back(entry.JointId);
  }
  for (const int jointId : leaving) {  // listeners may have removed some of them meanwhile
    if (const int index = IndexOfJointId(jointId); index >= 0) RemoveEntry(index);
  }
}

void PrimitiveCollection::UpdateItemProperties(Entity& entity, int jointId, int index,
                                               const Value& key) const {
  if (IsSet()) return;
  for (const PropertyJoint& joint : entity.Node->Metatype->Joints()) {
    if (Has(joint.Flags, HoldsItemId)) joint.Write(entity, Value(jointId));
    if (Has(joint.Flags, HoldsIndex) && IsOrdered()) joint.Write(entity, Value(index));
    if (Has(joint.Flags, HoldsKey) && joint.Type->Class == GetItemTypes().Key) joint.Write(entity, key);
  }
}

void PrimitiveCollection::Report(ItemEventType change, int index, const Entry& entry) {
  if (!IsOrdered()) index = 0;
  const bool isAdded = change == ItemEventType::Added;
  NotifyRules({isAdded ? CollectionChange::Added : CollectionChange::Removed, this, index, entry.JointId,
               entry.Item, entry.Key});
  if (!Node->CanSendNetEvents()) return;
  Node->Dispatcher->Log.Add(CollectionItemNetEvent{{}, change, index, entry.JointId, entry.Item, entry.Key},
                            this);
}

void PrimitiveCollection::NotifyRules(const CollectionEvent& event) {
  if (!Node->IsValid()) return;
  const std::vector<RuleValue*> rules = Node->AllAffectedRules();
  // A rule may also read properties of the items, so each rule is evaluated to learn what it reads now.
  for (RuleValue* rule : rules) rule->UpdateReads();
  for (RuleValue* rule : rules) {
    if (Node->IsValid()) Node->Dispatcher->Dispatch(CollectionChangedEvent(*rule, *this, event));
  }
}

bool PrimitiveCollection::Holds(const Entity* entity) const {
  return std::ranges::any_of(_entries, [&](const Entry& entry) { return EntityIn(entry.Item) == entity; });
}

}  // namespace kelpo
