#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "entities/WireTypes.h"
#include "match/fixtures/TestMatch.h"
#include "replication/WireForms.h"
#include "replication/fixtures/ReplicaHouse.h"
#include "scenarios/ScenarioTypes.h"

namespace kelpo {
namespace {

using Bytes = std::vector<std::uint8_t>;

std::vector<const WireType*> EntityRows() {
  std::vector<const WireType*> rows;
  for (int id = 0; id < 1000; ++id) {
    const WireType* const row = FindWireType(id);
    if (row != nullptr && row->IsEntity && row->Type != "IEntity") rows.push_back(row);
  }
  return rows;
}

// Copies an entity of every replicated class from one world to another, with a different value in each
// member. The entities belong to a server that doesn't exist, so that they aren't started.
TEST(ScenarioTypes, EveryReplicatedClassIsCopiedCompletely) {
  RegisterScenarioTypes();
  TestMatch client(4);
  TestMatch other(5);
  ReplicaWriter writer;
  ReplicaReader reader(client);
  ReplicaReader otherReader(other);
  const auto write = [&](Entity* entity) {
    const std::span bytes = writer.WriteStates({{entity}});
    return Bytes(bytes.begin(), bytes.end());
  };
  int number = 0;
  for (const WireType* row : EntityRows()) {
    const Metatype& type = Metatype::ById(row->TypeId);
    if (type.Type.IsAbstract() || type.IsSingleton()) continue;

    Entity& entity = client.Container.Create(type, nullptr, &client.Domain.GetOrCreateNetPlayer({0}));
    if (dynamic_cast<PrimitiveCollection*>(&entity) == nullptr)
      house::FillWithDistinctValues(entity, reader, number);
    const Bytes bytes = write(&entity);
    EXPECT_EQ(write(otherReader.ReadStates(bytes).at(0)), bytes) << row->Type;
  }
}

// Connected clients receive every change. A client that joins later receives a value only if the property has
// a key in WireTable.cpp. The three properties below have none: clients compute the last two themselves and
// don't use the first.
TEST(ScenarioTypes, LateClientsReceiveAllReplicatedValues) {
  RegisterScenarioTypes();
  std::vector<std::string> missing;
  for (const WireType* row : EntityRows()) {
    for (const PropertyJoint& joint : Metatype::ById(row->TypeId).Joints()) {
      if (Has(joint.Flags, Replicated) && WireForms::IsSentInChanges(joint) &&
          row->Find(joint.Name) == nullptr)
        missing.push_back(joint.ToString());
    }
  }
  EXPECT_THAT(missing,
              testing::ElementsAre("Arena.PhysicsWorld (PhysicsWorld)",
                                   "PDWeapon.IsPerformingLongAttack (Boolean)", "Player.Position (Vector2)"));
}

}  // namespace
}  // namespace kelpo
