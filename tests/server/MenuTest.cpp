#include <fmt/format.h>

#include "server/ServerTest.h"

namespace kelpo {
namespace {

using testing::SizeIs;

class MenuTest : public ServerTest {};

TEST_F(MenuTest, NewPlayersRegisterAndReachTheMenu) {
  Caller anna(_network.MakeClient);
  anna.LogIn("anna's phone");
  anna.Say(DefsRequest());
  anna.Join(RoomTypeCode::Null);
  Run({});
  EXPECT_EQ(anna.TakeTalk(), "3 6690 6692 6611 5001 5011");
  EXPECT_EQ(anna.Last<JoinRoomResponse>().Descriptor->RoomCode, RoomTypeCode::Registration);
  EXPECT_GT(anna.Last<AuthResponse>().UserId, 0);

  for (const char* name : {"Al", "    ", "Ann\u200Ba", "Ann\xFF", "\u3164\u3164\u3164\u3164",
                           "\u3000\u3000\u3000\u3000", "Anna \u3000", "Anna"}) {
    CreateProfileRequest request;
    request.UserName = name;
    anna.Say(std::move(request));
  }
  anna.Join(RoomTypeCode::Meta);
  Run({});
  EXPECT_EQ(anna.TakeTalk(), "3301 3301 3301 3301 3301 3301 3301 3301 5001 5011");
  EXPECT_EQ(anna.Last<CreateProfileResponse>().Status, CreateProfileStatus::ServerError) << "of the last";
  EXPECT_EQ(anna.Last<JoinRoomResponse>().Descriptor->RoomCode, RoomTypeCode::Tutorial);

  SetTutorialShownRequest shown;
  shown.KelpoCount = 5;
  anna.Say(std::move(shown));
  anna.Join(RoomTypeCode::Meta);
  Run({});
  EXPECT_EQ(anna.TakeTalk(), "3001 3011 5001 5011");
  EXPECT_EQ(anna.Profile().Name, "Anna");
  EXPECT_EQ(anna.Last<JoinRoomResponse>().Descriptor->RoomCode, RoomTypeCode::Meta);
}

TEST_F(MenuTest, SendsTheProfileBeforeTheAnswerAndStoresIt) {
  const auto anna = Player("Anna");
  anna->Say(CC_HandChestC2S());
  anna->Say(CC_HandAllInventoryC2S());
  ChangeNameOperationRequest name;
  name.Name = "Annabel";
  anna->Say(std::move(name));
  ChestOpenOperationRequest chest;
  chest.ChestId = 3;
  anna->Say(ChestOpenOperationRequest(chest));
  anna->Say(std::move(chest));
  Run({});
  EXPECT_EQ(anna->TakeTalk(), "3001 3001 3001 3019 3001 3017 3001 3017");
  EXPECT_EQ(anna->Last<ChestOpenOperationResponse>().Status, StatusCode::Error) << "he had but one";
  const UserProfileEntry profile = anna->Profile();

  Restart();
  Caller again(_network.MakeClient);
  again.LogIn("device of Anna");
  again.Join(RoomTypeCode::Null);
  again.Say(GetProfileRequest());
  Run({});
  EXPECT_TRUE(again.Profile() == profile);
  EXPECT_EQ(again.Profile().Name, String("Annabel"));
}

// An update of the game may remove an item that a player wears.
TEST_F(MenuTest, ReplacesEquippedItemsThatWereRemoved) {
  UserProfileEntry profile = Player("Anna")->Profile();
  const InventorySlotEntry before = *profile.InventorySlot;
  profile.Inventories[9999] = {};
  profile.InventorySlot->WeaponStandard = 9999;
  std::ranges::reverse(profile.InventorySlot->Perks);
  _server->Store.Save(profile);

  const auto anna = Player("Anna");
  EXPECT_EQ(anna->Profile().InventorySlot->WeaponStandard, before.WeaponStandard);
  EXPECT_EQ(anna->Profile().InventorySlot->Perks, profile.InventorySlot->Perks);
  EXPECT_EQ(_server->Store.Find(profile.Id), anna->Profile());
  anna->Join(RoomTypeCode::MatchMaking);
  Run(15s);
  EXPECT_TRUE(anna->IsConnected());
}

TEST_F(MenuTest, HasALocationEvenIfTheClockIsWrong) {
  _clock.Pass(-20 * 365 * 24h);
  Caller anna(_network.MakeClient);
  anna.LogIn("anna's phone");
  Run({});
  EXPECT_EQ(anna.Last<ScheduleLocationS2C>().CurrentScheduleIndex, 0);
}

TEST_F(MenuTest, ClosesAnEarlierConnectionOfThePlayer) {
  const auto first = Player("Anna");
  const auto second = Player("Anna");
  EXPECT_EQ(first->TakeTalk(), "gone");
  EXPECT_TRUE(second->IsConnected());
}

TEST_F(MenuTest, ReusesIdsOfPlayersWhoDidNotRegister) {
  for (const char* device : {"a", "b"}) {
    Caller passer(_network.MakeClient);
    passer.LogIn(device);
    Run({});
    EXPECT_EQ(passer.Last<AuthResponse>().UserId, 1);
  }
}

TEST_F(MenuTest, DisconnectsMisbehavingClients) {
  const auto honest = Player("Anna"), restless = Player("Bert");
  Caller impatient(_network.MakeClient), silent(_network.MakeClient), pretender(_network.MakeClient),
      flood(_network.MakeClient), endless(_network.MakeClient), noise(_network.MakeClient);
  impatient.Say(GetProfileRequest());
  pretender.LogIn("p");
  pretender.Say(GetProfileResponse());
  flood.LogIn("f");
  for (int i = 0; i < 800; ++i) flood.Say(PingDtoA2A());
  for (int i = 0; i < 80; ++i) restless->Say(UpdateShownLevelRequest());  // these are expensive
  for (int i = 0; i < 50; ++i) honest->Say(UpdateShownLevelRequest());    // after a pause of the network
  endless.SayBytes(std::vector<std::uint8_t>{'Q', 'Z', '_', 'N', 'P', 0xFF, 0xFF, 0xFF, 0, 0, 0, 0, 1});
  noise.SayBytes(std::vector<std::uint8_t>(100, 7));
  Run(1s);
  for (const Caller* bad : {restless.get(), &impatient, &pretender, &flood, &endless, &noise})
    EXPECT_FALSE(bad->IsConnected());
  EXPECT_TRUE(silent.IsConnected());
  Run(10s);
  EXPECT_FALSE(silent.IsConnected());
  EXPECT_TRUE(honest->IsConnected());
}

TEST_F(MenuTest, LimitsRegistrationsPerAddress) {
  _network.Origin = "192.0.2.7";
  auto isRegistered = [this, count = 0]() mutable {
    Caller caller(_network.MakeClient);
    caller.LogIn(fmt::format("device {}", ++count));
    caller.Join(RoomTypeCode::Null);
    CreateProfileRequest request;
    request.UserName = fmt::format("Anna {}", count);
    caller.Say(std::move(request));
    _server->Run({});
    return caller.Last<CreateProfileResponse>().Status == CreateProfileStatus::Success;
  };
  for (int i = 0; i < 1000; ++i) ASSERT_TRUE(isRegistered()) << i;
  EXPECT_FALSE(isRegistered());
  _clock.Pass(5s);
  EXPECT_TRUE(isRegistered());
  EXPECT_FALSE(isRegistered());
  _network.Origin = "192.0.2.8";
  EXPECT_TRUE(isRegistered());
}

TEST_F(MenuTest, FillsTheQueueWithBots) {
  const auto anna = Player("Anna");
  const auto bobby = Player("Bobby");
  anna->Join(RoomTypeCode::MatchMaking);
  Run({});
  bobby->Join(RoomTypeCode::MatchMaking);
  Run(1s);
  EXPECT_EQ(anna->TakeTalk(), "5001 5011 4002 4002");
  ASSERT_THAT(anna->Last<MatchMakingQueueChangedResponse>().Players, SizeIs(2));
  EXPECT_TRUE(anna->Last<MatchMakingQueueChangedResponse>().Players[0].Inventories.empty());

  ShowStickerRequest sticker;
  sticker.StickerId = 1;
  anna->Say(ShowStickerRequest(sticker));
  anna->Say(std::move(sticker));
  Run(10s);
  EXPECT_EQ(anna->TakeTalk(), "4001 4002 4002 4005") << "one sticker, two bots, a match";
  anna->Say(ExitMatchMakingRequest());
  Run({});
  EXPECT_FALSE(anna->Last<ExitMatchMakingResponse>().Success) << "too late";

  anna->Join(RoomTypeCode::PVP);
  anna->Say(ReadyMsg());
  Run(100ms);
  EXPECT_EQ(anna->Last<JoinRoomResponse>().Descriptor->RoomCode, RoomTypeCode::PVP);
  EXPECT_FALSE(anna->Last<StateMsg>().Entities.empty());
}

}  // namespace
}  // namespace kelpo
