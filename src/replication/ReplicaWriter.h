#pragma once

#include <memory_resource>
#include <unordered_map>
#include <utility>
#include <vector>

#include "entities/NetEvents.h"
#include "replication/PackWriter.h"

namespace kelpo {

class Entity;
class Metatype;
struct WireForm;

// How a message contains entities: a change only names them by their ids, a state has all of their members.
enum class EntityMode { Ids, States };

// Writes entities of a world, or one change of them, as bytes. A value that may be null or of several types
// is written in one of these forms, which WriteEntity and WriteValue choose:
//
//     nil                                    null
//     [1, object id]                         an object that this message contains already
//     [type id, node id, participant's id]   an entity that the other side has
//     [type id, object id, body]             any other object, with all its members
//
// Where only one type is possible, the body is written alone.
class ReplicaWriter {
 public:
  PackWriter Pack;

  std::span<const std::uint8_t> WriteChange(const AnyNetEvent& event);
  std::span<const std::uint8_t> WriteStates(std::span<Entity* const> entities);

  void WriteEntity(const Entity* entity);
  void WriteValue(const Value& value);
  // Writes the entity's ids and members, without a type.
  void WriteState(const Entity* entity);

 private:
  void Begin(EntityMode mode);
  void BeginObject(int typeId);
  void WriteValue(const Value& value, const WireForm& form);
  void WriteJoint(const PropertyJoint* joint);
  void Write(const FieldChangedNetEvent& event);
  void Write(const CollectionItemNetEvent& event);
  void Write(const CollectionSimpleNetEvent& event);
  void Write(const ContainerNetEvent& event);
  void Write(const SignalNetEvent& event);

  EntityMode _mode = EntityMode::Ids;
  int _nextObjectId = 0;
  // Clearing the map returns its memory to the pool, where the next message uses it again.
  std::pmr::unsynchronized_pool_resource _pool;
  std::pmr::unordered_map<const Entity*, int> _entities{&_pool};
  std::vector<std::pair<Value, int>> _values;
};

}  // namespace kelpo
