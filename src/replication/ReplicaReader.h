#pragma once

#include <span>
#include <vector>

#include "entities/NetEvents.h"
#include "replication/PackReader.h"
#include "replication/ReplicaWriter.h"
#include "replication/StateForm.h"

namespace kelpo {

class World;

// Turns the bytes of a ReplicaWriter back into changes and entities of its own world.
class ReplicaReader {
 public:
  explicit ReplicaReader(World& world) : _world(world) {}

  PackReader Pack;

  AnyNetEvent ReadChange(std::span<const std::uint8_t> bytes);
  // Entities that the world has take over the received state; others are made.
  std::vector<Entity*> ReadStates(std::span<const std::uint8_t> bytes);
  // The only entity in the states may be another one: this one becomes like it, and what it links to like
  // what the other links to. Members that the bytes lack stay as they are.
  void Populate(std::span<const std::uint8_t> states, Entity& entity);
  std::vector<Entity*> Created;  // by the last states, also when they broke off

  // An entity that is there may take over what is read, whoever it is about.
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
  void Keep(int objectId, const Value& object);

  World& _world;
  EntityMode _mode = EntityMode::Names;
  std::vector<Value> _objects;  // by object id
  std::vector<Value> _members;  // of the entities being read, a stretch for each
  int _depth = 0;
};

}  // namespace kelpo
