#include "replication/ReplicaWriter.h"

#include <fmt/format.h>

#include <algorithm>

#include "entities/Metatype.h"
#include "entities/NetPlayer.h"
#include "entities/Node.h"
#include "entities/PrimitiveCollection.h"
#include "foundation/TypeName.h"
#include "replication/StateForm.h"
#include "replication/WireForms.h"
#include "replication/WireIds.h"

namespace kelpo {
namespace {

[[noreturn]] void FailAsUnknown(std::string_view type) {
  throw std::logic_error(fmt::format("Type {} is not registered.", type));
}

}  // namespace

std::span<const std::uint8_t> ReplicaWriter::WriteChange(const AnyNetEvent& event) {
  Begin(EntityMode::Ids);
  std::visit([&](const auto& change) { Write(change); }, event);
  return Pack.Bytes();
}

std::span<const std::uint8_t> ReplicaWriter::WriteStates(std::span<Entity* const> entities) {
  Begin(EntityMode::States);
  Pack.WriteArray(entities.size());
  for (const Entity* entity : entities) WriteEntity(entity);
  return Pack.Bytes();
}

void ReplicaWriter::Begin(EntityMode mode) {
  _mode = mode;
  _nextObjectId = 0;
  Pack.Clear();
  if (!_entities.empty()) _entities.clear();
  _values.clear();
}

void ReplicaWriter::BeginObject(int typeId) {
  Pack.WriteArray(3);
  Pack.WriteInt(typeId);
  Pack.WriteInt(_nextObjectId++);
}

void ReplicaWriter::WriteEntity(const Entity* entity) {
  if (entity == nullptr) return Pack.WriteNil();
  const Node& node = *entity->Node;
  if (node.Metatype->Id == 0) FailAsUnknown(node.Metatype->Type.FullName());

  if (_mode == EntityMode::Ids) {
    Pack.WriteArray(3);
    Pack.WriteInt(node.Metatype->Id);
    Pack.WriteInt(node.Id);
    Pack.WriteInt(node.NetPlayer->Id.Id);
    return;
  }
  if (!node.IsValid()) return Pack.WriteNil();
  if (const auto [written, isNew] = _entities.try_emplace(entity, _nextObjectId); !isNew) {
    Pack.WriteArray(2);
    Pack.WriteInt(wire::Reference);
    return Pack.WriteInt(written->second);
  }
  BeginObject(node.Metatype->Id);
  WriteState(entity);
}

void ReplicaWriter::WriteValue(const Value& value) {
  if (value.IsEmpty()) return Pack.WriteNil();
  if (Entity* const* entity = value.If<Entity*>()) return WriteEntity(*entity);
  WriteValue(value, WireForms::Of(value.Type()));
}

// A value that equals an earlier one is written as a reference to it.
void ReplicaWriter::WriteValue(const Value& value, const WireForm& form) {
  if (form.IsOptional) return form.Write(*this, value);
  if (form.TypeId == 0) FailAsUnknown(TypeName(value.Type()));

  const auto written = std::ranges::find(_values, value, &std::pair<Value, int>::first);
  if (written != _values.end()) {
    Pack.WriteArray(2);
    Pack.WriteInt(wire::Reference);
    return Pack.WriteInt(written->second);
  }
  _values.emplace_back(value, _nextObjectId);
  BeginObject(form.TypeId);
  form.Write(*this, value);
}

void ReplicaWriter::WriteState(const Entity* entity) {
  if (entity == nullptr) return Pack.WriteNil();
  const Node& node = *entity->Node;
  const StateForm& form = StateForm::Of(*node.Metatype);

  Pack.WriteArray(2 + form.Count());
  Pack.WriteInt(node.Id);
  Pack.WriteInt(node.NetPlayer->Id.Id);
  if (form.IsCollection()) return form.WriteItems(*this, static_cast<const PrimitiveCollection&>(*entity));

  for (const StateForm::Slot& slot : form.Slots()) {
    if (slot.Joint == nullptr) {
      Pack.WriteNil();
    } else if (slot.Form == nullptr) {
      WriteEntity(slot.Joint->Read(*entity).As<Entity*>());
    } else if (const void* value = slot.Joint->Locate(*entity)) {
      slot.Form->WriteInPlace(*this, value);
    } else {
      slot.Form->Write(*this, slot.Joint->Read(*entity));
    }
  }
}

void ReplicaWriter::WriteJoint(const PropertyJoint* joint) {
  BeginObject(wire::PropertyJoint);
  Pack.WriteArray(2);
  Pack.WriteInt(joint->Metatype->Id);
  Pack.WriteInt(joint->Id);
}

void ReplicaWriter::Write(const FieldChangedNetEvent& event) {
  BeginObject(wire::FieldChanged);
  Pack.WriteArray(3);
  WriteJoint(event.PropertyJoint);
  const PropertyType& type = *event.PropertyJoint->Type;
  if (type.Kind == PropertyKind::Link) {
    WriteEntity(event.NewValue.As<Entity*>());
  } else {
    WriteValue(event.NewValue, WireForms::Of(*type.Class));
  }
  WriteEntity(event.Sender);
}

void ReplicaWriter::Write(const CollectionItemNetEvent& event) {
  BeginObject(wire::CollectionItem);
  Pack.WriteArray(6);
  Pack.WriteInt(int(event.EventType));
  Pack.WriteInt(event.Index);
  Pack.WriteInt(event.JointId);
  WriteValue(event.Item);
  WriteValue(event.Key);
  WriteEntity(event.Sender);
}

void ReplicaWriter::Write(const CollectionSimpleNetEvent& event) {
  BeginObject(wire::CollectionSimple);
  Pack.WriteArray(2);
  Pack.WriteInt(int(event.EventType));
  WriteEntity(event.Sender);
}

void ReplicaWriter::Write(const ContainerNetEvent& event) {
  if (event.Type->Id == 0) {
    throw std::logic_error(
        fmt::format("Cannot serialize System.Type. {} is not registered", event.Type->Type.FullName()));
  }
  BeginObject(wire::Container);
  Pack.WriteArray(4);
  Pack.WriteInt(int(event.EventType));
  Pack.WriteInt(event.Id);
  BeginObject(wire::NetPlayer);
  Pack.WriteInt(event.NetPlayer.Id);
  BeginObject(wire::Type);
  Pack.WriteInt(event.Type->Id);
}

void ReplicaWriter::Write(const SignalNetEvent& event) {
  BeginObject(wire::Signal);
  Pack.WriteArray(3);
  WriteJoint(event.JointInfo);
  WriteValue(event.Arguments);
  WriteEntity(event.Sender);
}

}  // namespace kelpo
