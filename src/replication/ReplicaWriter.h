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

// How entities travel inside a message: a change only names them, a state carries them whole.
enum class EntityMode { Names, States };

// Turns the entities of a world, or one change among them, into bytes. Whatever may be none, or of any type,
// stands in one of these forms; WriteEntity and WriteValue choose:
//
//     nil                                    nothing
//     [1, object id]                         what stands in this message already
//     [type id, node id, participant's id]   an entity that the other side has
//     [type id, object id, body]             everything else, whole
//     body                                   where only one type can stand, without any of this
class ReplicaWriter {
 public:
  PackWriter Pack;

  std::span<const std::uint8_t> WriteChange(const AnyNetEvent& event);
  std::span<const std::uint8_t> WriteStates(std::span<Entity* const> entities);

  void WriteEntity(const Entity* entity);
  void WriteValue(const Value& value);
  // The entity's own properties, behind its numbers.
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

  EntityMode _mode = EntityMode::Names;
  int _nextObjectId = 0;
  // Clearing the map gives its memory back to the pool, where the next message finds it.
  std::pmr::unsynchronized_pool_resource _pool;
  std::pmr::unordered_map<const Entity*, int> _entities{&_pool};
  std::vector<std::pair<Value, int>> _values;
};

}  // namespace kelpo
