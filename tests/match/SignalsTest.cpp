#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "definitions/BaseDataFacade.h"
#include "entities/ApplyChange.h"
#include "entities/ListenerContext.h"
#include "match/fixtures/TestMatch.h"
#include "match/weapons/PDBullet.h"
#include "match/weapons/PDWeapon.h"
#include "replication/ReplicaReader.h"
#include "replication/ReplicaWriter.h"

namespace kelpo {
namespace {

class Spectator final : public Entity, public IListener {
 public:
  std::vector<PDBullet*> Saw;

  void Rules(ListenerContext& context) override {
    context.For<PDWeapon>()
        .On([](const PDWeapon& weapon) { return weapon.ServerOnCreateBullet; })
        .OfRuleName("Rule_Spectator_1")
        .Called([this](PDBullet* bullet) { Saw.push_back(bullet); });
  }
};

TEST(Signals, EntityArgumentsReferToTheSameEntityOnTheOtherSide) {
  TestMatch server;
  TestMatch client(5);
  Types().Add<Spectator>("Match.Spectator");
  auto& onServer = server.Add<Spectator>();
  auto& onClient = client.Add<Spectator>();
  auto& weapon = server.Add<PDWeapon>(
      [](PDWeapon& it) { it.WeaponDefId = BaseDataFacade::Instance().WeaponDefs.First("Pistol").Id; });
  auto& bullet = server.Add<PDBullet>([&](PDBullet& it) { it.Weapon = &weapon; });
  ReplicaWriter writer;
  ReplicaReader reader(client);
  Entity* const both[] = {&weapon, &bullet};
  const std::vector<Entity*> copies = reader.ReadStates(writer.WriteStates(both));

  weapon.ServerOnCreateBullet.Call(&bullet);
  const AnyNetEvent event = server.Dispatcher.Log.Since(0).back();
  ApplyChange(std::get<SignalNetEvent>(reader.ReadChange(writer.WriteChange(event))));
  EXPECT_THAT(onServer.Saw, testing::ElementsAre(&bullet));
  EXPECT_THAT(onClient.Saw, testing::ElementsAre(copies[1]));
}

}  // namespace
}  // namespace kelpo
