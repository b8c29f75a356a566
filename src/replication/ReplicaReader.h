#pragma once

#include <span>
#include <vector>

#include "entities/NetEvents.h"
#include "replication/PackReader.h"
#include "replication/ReplicaWriter.h"
#include "replication/StateForm.h"

namespace kelpo {

class World;

// Reads the bytes of a ReplicaWriter, as changes or as entities of its own world.
class ReplicaReader {
 public:
  explicit ReplicaReader(World& world) : _world(world) {}

  PackReader Pack;

  AnyNetEvent ReadChange(std::span<const std::uint8_t> bytes);
  // Updates the entities that the world has, and creates the others.
  std::vector<Entity*> ReadStates(std::span<const std::uint8_t> bytes);
  // Copies the values of the only entity in `states` to `entity`, whatever its id. Does the same for each
  // pair of entities to which both link by the same property. Members that the bytes lack keep their values.
  void Populate(std::span<const std::uint8_t> states, Entity& entity);
  std::vector<Entity*> Created;  // by the last ReadStates or Populate, even if it failed

  // If `existing` has the class that is read, it gets the state that is read, whatever the id in the bytes.
  Entity* ReadEntity(Entity* existing = nullptr);
  Value ReadValue(Entity* existing = nullptr);
  Entity* ReadState(const Metatype& type, int objectId = -1, Entity* existing = nullptr);

 private:
  class Depth;

  void Begin(std::span<const std::uint8_t> bytes, EntityMode mode);
  Value ReadBody(int typeId);
  void ReadMembers(std::span<const StateForm::Slot> slots, std::size_t count, Entity& entity,
                   bool isPopulating);
  Entity& FindEntity(int typeId, int nodeId, int netId);
  Entity& FindOrCreate(const Metatype& type, int nodeId, int netId);
  void StoreObject(int objectId, const Value& object);

  World& _world;
  EntityMode _mode = EntityMode::Ids;
  std::vector<Value> _objects;  // by object id
  std::vector<Value> _members;  // of the entities being read, one section for each
  int _depth = 0;
};

}  // namespace kelpo
