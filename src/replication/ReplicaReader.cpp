#include "replication/ReplicaReader.h"

#include <fmt/format.h>

#include "entities/WireTypes.h"
#include "entities/World.h"
#include "replication/StateForm.h"
#include "replication/WireForms.h"
#include "replication/WireIds.h"

namespace kelpo {
namespace {

// A state is nested as deeply as its longest chain of links between entities. Anything much deeper than that
// is an attempt to overflow the stack.
constexpr int MaxDepth = 4000;

template <typename T>
T Expect(const Value& value, const char* what) {
  if (const T* found = value.If<T>()) return *found;
  throw BadPacket(fmt::format("Expected {}", what));
}

}  // namespace

class ReplicaReader::Depth {
 public:
  explicit Depth(ReplicaReader& reader) : _depth(reader._depth) {
    if (++_depth > MaxDepth) throw BadPacket("The values are nested too deeply");
  }
  ~Depth() { --_depth; }

 private:
  int& _depth;
};

AnyNetEvent ReplicaReader::ReadChange(std::span<const std::uint8_t> bytes) {
  Begin(bytes, EntityMode::Ids);
  if (Pack.ReadArray() < 3) throw BadPacket("A change has no body");
  const int typeId = Pack.ReadInt();
  Pack.ReadInt();  // its object id, which is never referred to

  std::size_t count = Pack.ReadArray();
  const auto next = [&] { return count > 0 && count-- > 0; };
  const auto number = [&] { return next() ? Pack.ReadInt() : 0; };
  const auto kind = [&](int last) {
    const int found = number();
    if (found < 0 || found > last) throw BadPacket(fmt::format("Unknown kind of change: {}", found));
    return found;
  };
  const auto value = [&] { return next() ? ReadValue() : Value(); };
  const auto joint = [&] { return Expect<const PropertyJoint*>(value(), "a property"); };
  // ApplyChange relies on the parts of a change to fit together.
  const auto sender = [&](auto&& fits) {
    Entity* const entity = Expect<Entity*>(value(), "the entity that changed");
    if (!fits(*entity)) throw BadPacket(entity->ToString() + " doesn't support this change");
    return entity;
  };
  const auto ownerOf = [&](const PropertyJoint& changed) {
    return sender([&](const Entity& entity) { return entity.Node->Metatype == changed.Metatype; });
  };
  const auto collection = [&] {
    return sender([](Entity& entity) { return dynamic_cast<PrimitiveCollection*>(&entity) != nullptr; });
  };
  // The braced lists below are evaluated from left to right, so they read the parts in their order.
  switch (typeId) {
    case wire::FieldChanged: {
      FieldChangedNetEvent event{{}, joint(), value()};
      event.Sender = ownerOf(*event.PropertyJoint);
      return event;
    }
    case wire::Signal: {
      SignalNetEvent event{{}, joint(), value()};
      event.Sender = ownerOf(*event.JointInfo);
      return event;
    }
    case wire::CollectionItem: {
      CollectionItemNetEvent event{{}, ItemEventType(kind(1)), number(), number(), value(), value()};
      event.Sender = collection();
      return event;
    }
    case wire::CollectionSimple: {
      CollectionSimpleNetEvent event{{}, CollectionEventType(kind(0))};
      event.Sender = collection();
      return event;
    }
    case wire::Container:
      return ContainerNetEvent{{},
                               ContainerEventType(kind(2)),
                               number(),
                               Expect<NetId>(value(), "a participant"),
                               Expect<const Metatype*>(value(), "a type")};
    default:
      throw BadPacket(fmt::format("Type {} is not a change", typeId));
  }
}

std::vector<Entity*> ReplicaReader::ReadStates(std::span<const std::uint8_t> bytes) {
  Begin(bytes, EntityMode::States);
  Created.clear();
  std::vector<Entity*> entities(Pack.ReadArray());
  for (Entity*& entity : entities) entity = ReadEntity();
  return entities;
}

void ReplicaReader::Populate(std::span<const std::uint8_t> states, Entity& entity) {
  Begin(states, EntityMode::States);
  Created.clear();
  Pack.ReadArray();
  if (ReadEntity(&entity) != &entity) throw BadPacket(entity.ToString() + " has another class than expected");
}

void ReplicaReader::Begin(std::span<const std::uint8_t> bytes, EntityMode mode) {
  Pack = PackReader(bytes);
  _mode = mode;
  _objects.clear();
  _members.clear();
}

Entity* ReplicaReader::ReadEntity(Entity* existing) {
  const Value value = ReadValue(existing);
  return value.IsEmpty() ? nullptr : Expect<Entity*>(value, "an entity");
}

Value ReplicaReader::ReadValue(Entity* existing) {
  if (Pack.TryReadNil()) return {};
  const Depth depth(*this);
  const std::size_t count = Pack.ReadArray();
  const int typeId = Pack.ReadInt();
  const int number = Pack.ReadInt();
  const bool isReference = typeId == wire::Reference;
  const std::size_t expected = isReference ? 2 : 3;
  if (count < expected) throw BadPacket("An object has no body");

  Value value;
  if (isReference) {
    if (number >= 0 && std::size_t(number) < _objects.size()) value = _objects[std::size_t(number)];
    if (value.IsEmpty()) throw BadPacket(fmt::format("Cannot find deserialized object with ID = {}", number));
  } else {
    const WireType* type = FindWireType(typeId);
    if (type == nullptr) throw BadPacket(fmt::format("Unknown type ID: {}", typeId));
    if (type->IsEntity && _mode == EntityMode::Ids) {
      value = &FindEntity(typeId, number, Pack.ReadInt());
    } else {
      value = type->IsEntity ? Value(ReadState(Metatype::ById(typeId), number, existing)) : ReadBody(typeId);
      StoreObject(number, value);
    }
  }
  for (std::size_t i = expected; i < count; ++i) Pack.Skip();
  return value;
}

Value ReplicaReader::ReadBody(int typeId) {
  switch (typeId) {
    case wire::Type: {
      const int id = Pack.ReadInt();
      if (FindWireType(id) == nullptr)
        throw BadPacket(fmt::format("Cannot deserialize System.Type. Unknown type ID {}", id));
      return &Metatype::ById(id);
    }
    case wire::NetPlayer:
      return NetId{Pack.ReadInt()};
    case wire::PropertyJoint: {
      if (Pack.ReadArray() != 2) throw BadPacket("A property must be given by two numbers");
      const Metatype& metatype = Metatype::ById(Pack.ReadInt());
      return &metatype.JointById(Pack.ReadInt());
    }
    default:
      return WireForms::Of(typeId).Read(*this);
  }
}

Entity* ReplicaReader::ReadState(const Metatype& type, int objectId, Entity* existing) {
  if (objectId < 0 && Pack.TryReadNil()) return nullptr;
  std::size_t count = Pack.ReadArray();
  if (count < 2) throw BadPacket("An entity has no id");
  const int nodeId = Pack.ReadInt();
  const int netId = Pack.ReadInt();
  count -= 2;
  if (_mode == EntityMode::Ids) {  // ignores its members: they have changes of their own
    for (; count > 0; --count) Pack.Skip();
    return &FindEntity(type.Id, nodeId, netId);
  }

  // Stores the entity before its members are read, as they may refer to it.
  const bool isPopulating = existing != nullptr && existing->Node->Metatype == &type;
  Entity& entity = isPopulating ? *existing : FindOrCreate(type, nodeId, netId);
  if (objectId >= 0) StoreObject(objectId, &entity);

  const StateForm& form = StateForm::Of(type);
  if (form.IsCollection()) {
    form.ReadItems(*this, count, static_cast<PrimitiveCollection&>(entity));
  } else {
    ReadMembers(form.Slots(), count, entity, isPopulating);
  }
  return &entity;
}

// Reads all members before it assigns the first one. A missing member gets its default value, or keeps its
// value if `isPopulating`.
void ReplicaReader::ReadMembers(std::span<const StateForm::Slot> slots, std::size_t count, Entity& entity,
                                bool isPopulating) {
  const std::size_t first = _members.size();
  _members.resize(first + slots.size());
  for (std::size_t i = 0; i < count; ++i) {
    if (i >= slots.size() || slots[i].Joint == nullptr) {
      Pack.Skip();
    } else {
      const auto held = [&] { return isPopulating ? slots[i].Joint->Read(entity).As<Entity*>() : nullptr; };
      Value member = slots[i].Form == nullptr ? Value(ReadEntity(held())) : slots[i].Form->Read(*this);
      _members[first + i] = std::move(member);
    }
  }
  const std::size_t assigned = isPopulating ? std::min(count, slots.size()) : slots.size();
  for (std::size_t i = 0; i < assigned; ++i) {
    if (slots[i].Joint != nullptr) slots[i].Joint->Write(entity, _members[first + i]);
  }
  _members.resize(first);
}

Entity& ReplicaReader::FindEntity(int typeId, int nodeId, int netId) {
  const NetPlayer* netPlayer = _world.Domain.GetNetPlayer(netId);
  if (netPlayer == nullptr)
    throw BadPacket(fmt::format("Can't find entity with id:{} netp: [{}] ", nodeId, netId));
  Entity& entity = _world.Domain.GetById(nodeId, *netPlayer);
  if (entity.Node->Metatype->Id != typeId)
    throw BadPacket(entity.ToString() + " has another class than expected");
  return entity;
}

Entity& ReplicaReader::FindOrCreate(const Metatype& type, int nodeId, int netId) {
  NetPlayer& netPlayer = _world.Domain.GetOrCreateNetPlayer({netId});
  if (Entity* existing = _world.Domain.TryGetById(nodeId, netPlayer)) {
    if (existing->Node->Metatype == &type) return *existing;
    throw BadPacket(
        fmt::format("GetOrCreateById is failed. {} is not a {}", existing->ToString(), type.ReadableName));
  }
  if (nodeId < 1) throw BadPacket("An entity has no id");
  Entity& entity = _world.Container.Create(type, nullptr, &netPlayer, nodeId);
  Created.push_back(&entity);
  return entity;
}

// Object ids are consecutive, so none can be higher than the number of bytes.
void ReplicaReader::StoreObject(int objectId, const Value& object) {
  if (objectId < 0 || std::size_t(objectId) >= Pack.Size()) throw BadPacket("An object id is out of range");
  if (_objects.size() <= std::size_t(objectId)) _objects.resize(std::size_t(objectId) + 1);
  _objects[std::size_t(objectId)] = object;
}

}  // namespace kelpo
