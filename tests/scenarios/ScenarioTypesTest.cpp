#include <gtest/gtest.h>

#include "entities/WireTypes.h"
#include "match/fixtures/TestMatch.h"
#include "replication/fixtures/ReplicaHouse.h"
#include "scenarios/ScenarioTypes.h"

namespace kelpo {
namespace {

using Bytes = std::vector<std::uint8_t>;

// Every class that the other side may know, each member with a value of its own, from one world to another.
// All belong to a server that isn't here, so nothing starts.
TEST(ScenarioTypes, EveryClassOfTheWireComesThroughWhole) {
  RegisterScenarioTypes();
  TestMatch client(4);
  TestMatch other(5);
  ReplicaWriter writer;
  ReplicaReader here(client);
  ReplicaReader there(other);
  const auto write = [&](Entity* entity) {
    const std::span bytes = writer.WriteStates({{entity}});
    return Bytes(bytes.begin(), bytes.end());
  };
  int number = 0;
  for (int id = 0; id < 1000; ++id) {
    const WireType* const row = FindWireType(id);
    if (row == nullptr || !row->IsEntity || row->Type == "IEntity") continue;
    const Metatype& type = Metatype::ById(id);
    if (type.Type.IsAbstract() || type.IsSingleton()) continue;

    Entity& entity = client.Container.Create(type, nullptr, &client.Domain.GetOrCreateNetPlayer({0}));
    if (dynamic_cast<PrimitiveCollection*>(&entity) == nullptr)
      house::FillWithDistinctValues(entity, here, number);
    const Bytes bytes = write(&entity);
    EXPECT_EQ(write(there.ReadStates(bytes).at(0)), bytes) << row->Type;
  }
}

}  // namespace
}  // namespace kelpo
