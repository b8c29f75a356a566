#include "replication/StateForm.h"

#include <algorithm>
#include <memory>
#include <unordered_map>

#include "entities/Node.h"
#include "entities/WireTypes.h"
#include "replication/WireForms.h"

namespace kelpo {

const StateForm& StateForm::Of(const Metatype& type) {
  static thread_local std::unordered_map<const Metatype*, std::unique_ptr<const StateForm>> forms;
  std::unique_ptr<const StateForm>& form = forms[&type];
  if (form == nullptr) form.reset(new StateForm(type));
  return *form;
}

StateForm::StateForm(const Metatype& type) {
  const std::unique_ptr<Entity> sample = type.Create();
  if (const auto* collection = dynamic_cast<const PrimitiveCollection*>(sample.get())) {
    _isCollection = true;
    _items = collection->GetItemTypes();
    if (!_items.AreEntities) _itemForm = &WireForms::Of(*_items.Item);
    if (_items.Key != nullptr) _keyForm = &WireForms::Of(*_items.Key);
    return;
  }
  if (type.Wire == nullptr) return;
  for (const WireMember& member : type.Wire->Members) {
    const PropertyJoint* joint = type.FindJoint(member.Name);
    if (joint == nullptr) throw std::logic_error(type.ReadableName + " has no property " + member.Name);
    _slots.resize(std::max(_slots.size(), std::size_t(member.Key) + 1));
    const bool isLink = joint->Type->Kind == PropertyKind::Link;
    _slots[std::size_t(member.Key)] = {joint, isLink ? nullptr : &WireForms::Of(*joint->Type->Class)};
  }
}

void StateForm::WriteItems(ReplicaWriter& to, const PrimitiveCollection& collection) const {
  const std::span entries = collection.Entries();
  to.Pack.WriteInt(collection.Node->DynamicJointUk);
  to.Pack.WriteArray(entries.size());
  for (const auto& entry : entries) to.Pack.WriteInt(entry.JointId);
  if (_keyForm != nullptr) {
    to.Pack.WriteArray(entries.size());
    for (const auto& entry : entries) _keyForm->Write(to, entry.Key);
  }
  to.Pack.WriteArray(entries.size());
  for (const auto& entry : entries) {
    if (_itemForm == nullptr) {
      to.WriteEntity(entry.Item.As<Entity*>());
    } else {
      _itemForm->Write(to, entry.Item);
    }
  }
}

void StateForm::ReadItems(ReplicaReader& from, std::size_t count, PrimitiveCollection& collection) const {
  if (count < Count()) throw BadPacket("A collection has too few parts");
  int counter = std::min(from.Pack.ReadInt(), -1);
  std::vector<PrimitiveCollection::Entry> entries(from.Pack.ReadArray());
  for (auto& entry : entries) counter = std::min(counter, entry.JointId = from.Pack.ReadInt());

  const auto readAll = [&](const WireForm* form, Value PrimitiveCollection::Entry::* part) {
    if (from.Pack.ReadArray() != entries.size())
      throw BadPacket("A collection has different numbers of ids and items");
    for (auto& entry : entries) entry.*part = form == nullptr ? Value(from.ReadEntity()) : form->Read(from);
  };
  if (_keyForm != nullptr) readAll(_keyForm, &PrimitiveCollection::Entry::Key);
  readAll(_itemForm, &PrimitiveCollection::Entry::Item);
  for (count -= Count(); count > 0; --count) from.Pack.Skip();

  // An entity that was destroyed on the other side is received as null.
  if (_items.AreEntities) {
    std::erase_if(entries, [](const auto& entry) { return entry.Item.template As<Entity*>() == nullptr; });
  }
  collection.Node->DynamicJointUk = counter;
  collection.Reconcile(entries);
}

}  // namespace kelpo
