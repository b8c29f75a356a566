#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "entities/fixtures/House.h"

namespace kelpo::house {
namespace {

using testing::ElementsAre;

TEST(House, ALampGoesOutAfterTwoSeconds) {
  TestHouse house;
  auto& lamp = house.Add<Lamp>();

  lamp.SwitchOn();
  house.Wait(1900ms);
  EXPECT_TRUE(lamp.IsLit);
  house.Wait(200ms);
  EXPECT_FALSE(lamp.IsLit);
}

TEST(House, AWatcherIsNotifiedOfChangesAlongItsLinks) {
  TestHouse house;
  auto& room = house.Add<Room>([](Room& it) { it.Title = "hall"; });
  auto& watcher = house.Add<Watcher>([&](Watcher& it) { it.Room = &room; });

  room.Light = &house.Add<Lamp>();  // the link was missing when the rules were made
  room.Light->IsLit = true;
  room.Light->Flickered.Call(3);
  room.Title = "kitchen";
  room.Spares->Add(&house.Add<Lamp>());
  room.Spares->Clear();

  EXPECT_THAT(watcher.Diary, ElementsAre("title hall", "dark to lit", "flicker 3", "title kitchen",
                                         "spare added", "spare removed", "spares cleared"));
}

// The log of a room from its creation to its end. What is destroyed with an entity is reported before it.
TEST(House, EveryChangeIsLoggedForTheOtherSide) {
  TestHouse house;
  auto& lamp = house.Add<Lamp>();
  house.NewEvents();

  auto& room = house.Add<Room>([](Room& it) { it.Title = "hall"; });
  room.Light = &lamp;
  lamp.Flickered.Call(3);
  room.Prices->Add(7, 50);
  house.Container.Destroy(&room);

  EXPECT_EQ(house.NewEvents(),
            R"(ContainerNetEvent[]: [Activate] Room[4 // NP: [0] 
ContainerNetEvent[]: [Activate] MSet<Room>[5 // NP: [0] 
ContainerNetEvent[]: [Create] MSet<Room>[5 // NP: [0] 
FieldChangedNetEvent[Room id:4]: [Room.Neighbours (MSet<Room>)] null->MSet<Room> id:5 "Neighbours" of Room id:4
ContainerNetEvent[]: [Activate] MDictionary<Int32,Int32>[6 // NP: [0] 
ContainerNetEvent[]: [Create] MDictionary<Int32,Int32>[6 // NP: [0] 
FieldChangedNetEvent[Room id:4]: [Room.Prices (MDictionary<Int32,Int32>)] null->MDictionary<Int32,Int32> id:6 "Prices" of Room id:4
ContainerNetEvent[]: [Activate] MList<Lamp>[7 // NP: [0] 
ContainerNetEvent[]: [Create] MList<Lamp>[7 // NP: [0] 
FieldChangedNetEvent[Room id:4]: [Room.Spares (MList<Lamp>)] null->MList<Lamp> id:7 "Spares" of Room id:4
FieldChangedNetEvent[Room id:4]: [Room.Title (String)] ->hall
ContainerNetEvent[]: [Create] Room[4 // NP: [0] 
FieldChangedNetEvent[Room id:4]: [Room.Light (Lamp)] null->Lamp id:2 of Room id:4
SignalNetEvent[Lamp id:2 of Room id:4]: Lamp.Flickered (SignalBase) => 3
CollectionItemNetEvent[MDictionary<Int32,Int32> id:6 "Prices" of Room id:4]: [Added] -2[0] {7:50}
FieldChangedNetEvent[Room id:4]: [Room.Neighbours (MSet<Room>)] MSet<Room> id:5 "Neighbours" of Room id:4->null
ContainerNetEvent[]: [Destroy] MSet<Room>[5 // NP: [0] 
FieldChangedNetEvent[Room id:4]: [Room.Prices (MDictionary<Int32,Int32>)] MDictionary<Int32,Int32> id:6 "Prices" of Room id:4->null
ContainerNetEvent[]: [Destroy] MDictionary<Int32,Int32>[6 // NP: [0] 
FieldChangedNetEvent[Room id:4]: [Room.Spares (MList<Lamp>)] MList<Lamp> id:7 "Spares" of Room id:4->null
ContainerNetEvent[]: [Destroy] MList<Lamp>[7 // NP: [0] 
FieldChangedNetEvent[Lamp id:2 of Room id:4]: [Lamp.Afterglow (Countdown)] Countdown id:3 "Afterglow" of Lamp id:2 of Room id:4->null
ContainerNetEvent[]: [Destroy] Countdown[3 // NP: [0] 
FieldChangedNetEvent[Room id:4]: [Room.Light (Lamp)] Lamp id:2 of Room id:4->null
ContainerNetEvent[]: [Destroy] Lamp[2 // NP: [0] 
ContainerNetEvent[]: [Destroy] Room[4 // NP: [0] 
)");
}

}  // namespace
}  // namespace kelpo::house
