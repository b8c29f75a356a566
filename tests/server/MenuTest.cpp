#include <fmt/format.h>

#include <fstream>

#include "server/fixtures/ServerTest.h"

namespace kelpo {
namespace {

using testing::SizeIs;

class MenuTest : public ServerTest {};

TEST_F(MenuTest, NewPlayersRegisterAndReachTheMenu) {
  RawClient anna(_network.MakeClient);
  anna.LogIn("anna's phone");
  anna.Send(DefsRequest());
  anna.Join(RoomTypeCode::Null);
  Run({});
  EXPECT_EQ(anna.TakeMessages(),
            "AuthResponse ServerTimeS2C ScheduleLocationS2C DefsResponse JoinRoomResponse EnterRoomResponse");
  EXPECT_EQ(anna.Last<JoinRoomResponse>().Descriptor->RoomCode, RoomTypeCode::Registration);
  EXPECT_GT(anna.Last<AuthResponse>().UserId, 0);

  std::string answers;
  for (const char* name : {"Al", "    ", "Ann\u200Ba", "Ann\u034Fa", "Ann\xFF", "\u3164\u3164\u3164\u3164",
                           "\u3000\u3000\u3000\u3000", "An\uFE0Fna \u3000", "Anna"}) {
    anna.Send(With(&CreateProfileRequest::UserName, name));
    answers += "CreateProfileResponse ";
  }
  anna.Join(RoomTypeCode::Meta);
  Run({});
  EXPECT_EQ(anna.TakeMessages(), answers + "JoinRoomResponse EnterRoomResponse");
  EXPECT_EQ(anna.Last<CreateProfileResponse>().Status, CreateProfileStatus::ServerError) << "of the last";
  EXPECT_EQ(anna.Last<JoinRoomResponse>().Descriptor->RoomCode, RoomTypeCode::Tutorial);

  anna.Send(With(&SetTutorialShownRequest::KelpoCount, 5));
  anna.Join(RoomTypeCode::Meta);
  Run({});
  EXPECT_EQ(anna.TakeMessages(),
            "GetProfileResponse SetTutorialShownResponse JoinRoomResponse EnterRoomResponse");
  EXPECT_EQ(anna.Profile().Name, "Anna");
  EXPECT_EQ(anna.Last<JoinRoomResponse>().Descriptor->RoomCode, RoomTypeCode::Meta);
}

// After a failure of the network, the registration of the lost connection can arrive after the next login.
TEST_F(MenuTest, FindsALateRegistration) {
  RawClient lost(_network.MakeClient), again(_network.MakeClient), other(_network.MakeClient);
  lost.LogIn("anna's phone");
  again.LogIn("anna's phone");
  other.LogIn("bert's phone");
  for (RawClient* client : {&lost, &again, &other}) {
    client->Join(RoomTypeCode::Null);
    client->Send(With(&CreateProfileRequest::UserName, "Anna"));
  }
  Run({});
  EXPECT_EQ(lost.Last<CreateProfileResponse>().Status, CreateProfileStatus::Success);
  EXPECT_FALSE(again.IsConnected()) << "every name would be refused";
  EXPECT_EQ(other.Last<CreateProfileResponse>().Status, CreateProfileStatus::Duplicate);
}

TEST_F(MenuTest, ShowsAnInterruptedTutorialOnceMore) {
  const auto logIn = [this](RawClient& player, const std::string& name) {
    player.LogIn(name);
    player.Join(RoomTypeCode::Null);
    Run({});
    return player.Last<JoinRoomResponse>().Descriptor->RoomCode;
  };
  for (const int kelpos : {0, 5}) {  // with 0, the second tutorial is interrupted, too
    const std::string name = fmt::format("Anna{}", kelpos);
    RawClient first(_network.MakeClient), second(_network.MakeClient), third(_network.MakeClient);
    EXPECT_EQ(logIn(first, name), RoomTypeCode::Registration);
    first.Send(With(&CreateProfileRequest::UserName, name));
    first.Join(RoomTypeCode::Null);
    Run({});

    EXPECT_EQ(logIn(second, name), RoomTypeCode::Tutorial);
    if (kelpos > 0) {
      SetTutorialShownRequest shown;
      shown.KelpoCount = kelpos;
      second.Send(SetTutorialShownRequest(shown));
      second.Send(std::move(shown));
      second.Send(GetProfileRequest());
      Run({});
      EXPECT_EQ(second.Profile().Resources.At(ResourceType::Kelpos), kelpos) << "paid once";
    }
    EXPECT_EQ(logIn(third, name), RoomTypeCode::Meta);
  }
}

TEST_F(MenuTest, StartsTheDayWithoutYesterdaysPoints) {
  const std::int64_t anna = Player("Anna")->Profile().Id;
  _server->Store.Update(
      anna, [](UserProfileEntry& profile) { profile.Resources[ResourceType::BattlePointsBP] = 70; });
  _clock.Pass(24h);
  RawClient again(_network.MakeClient);
  again.LogIn("device of Anna");
  again.Join(RoomTypeCode::Null);
  again.Send(GetProfileRequest());
  Run({});
  EXPECT_EQ(again.Profile().Resources.At(ResourceType::BattlePointsBP), 0);
  EXPECT_GT(again.Profile().ResourceExpireTime.At(ResourceType::BattlePointsBP), _clock.Now());
}

TEST_F(MenuTest, SendsTheProfileBeforeTheAnswerAndStoresIt) {
  const auto anna = Player("Anna");
  anna->Send(CC_HandChestC2S());
  anna->Send(CC_HandAllInventoryC2S());
  anna->Send(With(&ChangeNameOperationRequest::Name, "Annabel"));
  ChestOpenOperationRequest chest;
  chest.ChestId = 3;
  anna->Send(ChestOpenOperationRequest(chest));
  anna->Send(std::move(chest));
  Run({});
  EXPECT_EQ(anna->TakeMessages(),
            "GetProfileResponse GetProfileResponse GetProfileResponse ChangeNameOperationResponse "
            "GetProfileResponse ChestOpenOperationResponse GetProfileResponse ChestOpenOperationResponse");
  EXPECT_EQ(anna->Last<ChestOpenOperationResponse>().Status, StatusCode::Error)
      << "the player had only one chest";
  const UserProfileEntry profile = anna->Profile();

  Restart();
  RawClient again(_network.MakeClient);
  again.LogIn("device of Anna");
  again.Join(RoomTypeCode::Null);
  again.Send(GetProfileRequest());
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
  _server->Store.Update(profile.Id, [&](UserProfileEntry& stored) { stored = profile; });

  const auto anna = Player("Anna");
  EXPECT_EQ(anna->Profile().InventorySlot->WeaponStandard, before.WeaponStandard);
  EXPECT_EQ(anna->Profile().InventorySlot->Perks, profile.InventorySlot->Perks);
  EXPECT_EQ(Stored(profile.Id), anna->Profile());
  anna->Join(RoomTypeCode::MatchMaking);
  Run(15s);
  EXPECT_TRUE(anna->IsConnected());
}

TEST_F(MenuTest, HasALocationEvenIfTheClockIsWrong) {
  _clock.Pass(-20 * 365 * 24h);
  RawClient anna(_network.MakeClient);
  anna.LogIn("anna's phone");
  Run({});
  EXPECT_EQ(anna.Last<ScheduleLocationS2C>().CurrentScheduleIndex, 0);
}

// Otherwise, the menu's countdown to the next day would stay at zero.
TEST_F(MenuTest, AnnouncesANewDayEvenIfItsArenaIsTheSame) {
  const auto anna = Player("Anna");
  _server->Schedule.Choose(2);
  Run(100ms);
  const DateTime end = anna->Last<ScheduleLocationS2C>().ScheduleExpiration;
  _clock.Pass(24h);
  Run(100ms);
  EXPECT_EQ(anna->Last<ScheduleLocationS2C>().ScheduleExpiration, end + 24h);
}

// Small computers without a battery start with a wrong date, and learn the right one from the network.
TEST_F(MenuTest, FollowsTheSystemsTimeWhenItIsSet) {
  _wallClock.Ahead = -6 * 365 * 24h;
  Restart();
  const auto anna = Player("Anna");
  static constexpr auto Points = ResourceType::BattlePointsBP;
  _server->Store.Update(anna->Profile().Id,
                        [](UserProfileEntry& profile) { profile.Resources[Points] = 70; });
  for (const TimeSpan ahead : {TimeSpan(), TimeSpan(-1h)}) {
    _wallClock.Ahead = ahead;
    const TimeSpan left =
        anna->Profile().ResourceExpireTime.At(Points) - anna->Last<ServerTimeS2C>().ServerDatetime;
    anna->TakeMessages();
    Run(2s);
    EXPECT_EQ(anna->TakeMessages(), "ServerTimeS2C GetProfileResponse ScheduleLocationS2C");
    const DateTime now = anna->Last<ServerTimeS2C>().ServerDatetime;
    EXPECT_LE(_wallClock.Now() - now, 3s);
    EXPECT_LE(anna->Last<ScheduleLocationS2C>().ScheduleExpiration - now, 24h);
    EXPECT_LE(std::chrono::abs(anna->Profile().ResourceExpireTime.At(Points) - now - left), 5s);
    EXPECT_EQ(anna->Profile().Resources.At(Points), 70) << "nothing has expired";
  }
}

// The damage may have happened months after the last start.
TEST_F(MenuTest, CopiesThePlayersDailyInCaseTheirFileGetsDamaged) {
  const std::int64_t anna = Player("Anna")->Profile().Id;
  _clock.Pass(24h);
  Run(100ms);
  _server.reset();
  std::ofstream(_folder.Path() / PlayersFile::Name) << "damaged";
  Restart();
  EXPECT_EQ(Stored(anna).Name, "Anna");
}

TEST_F(MenuTest, ClosesAnEarlierConnectionOfThePlayer) {
  const auto first = Player("Anna");
  const auto second = Player("Anna");
  EXPECT_EQ(first->TakeMessages(), "gone");
  EXPECT_TRUE(second->IsConnected());
}

TEST_F(MenuTest, ReusesIdsOfPlayersWhoDidNotRegister) {
  for (const char* device : {"a", "b"}) {
    RawClient passer(_network.MakeClient);
    passer.LogIn(device);
    Run({});
    EXPECT_EQ(passer.Last<AuthResponse>().UserId, 1);
  }
}

TEST_F(MenuTest, DisconnectsMisbehavingClients) {
  const auto honest = Player("Anna"), restless = Player("Bert");
  RawClient impatient(_network.MakeClient), silent(_network.MakeClient), pretender(_network.MakeClient),
      flood(_network.MakeClient), endless(_network.MakeClient), noise(_network.MakeClient);
  impatient.Send(GetProfileRequest());
  pretender.LogIn("p");
  pretender.Send(GetProfileResponse());
  flood.LogIn("f");
  for (int i = 0; i < 800; ++i) flood.Send(PingDtoA2A());
  for (int i = 0; i < 80; ++i) restless->Send(UpdateShownLevelRequest());  // these are expensive
  for (int i = 0; i < 50; ++i) honest->Send(UpdateShownLevelRequest());    // after a pause of the network
  endless.SendBytes(std::vector<std::uint8_t>{'Q', 'Z', '_', 'N', 'P', 0xFF, 0xFF, 0xFF, 0, 0, 0, 0, 1});
  noise.SendBytes(std::vector<std::uint8_t>(100, 7));
  Run(1s);
  for (const RawClient* bad : {restless.get(), &impatient, &pretender, &flood, &endless, &noise})
    EXPECT_FALSE(bad->IsConnected());
  EXPECT_TRUE(silent.IsConnected());
  Run(5s);
  silent.Send(ProtoIdentityDtoC2F());  // is no login yet
  Run(5s);
  EXPECT_FALSE(silent.IsConnected());
  EXPECT_TRUE(honest->IsConnected());
}

TEST_F(MenuTest, LimitsRegistrationsPerAddress) {
  _network.Origin = "192.0.2.7";
  auto isRegistered = [this, count = 0]() mutable {
    RawClient caller(_network.MakeClient);
    caller.LogIn(fmt::format("device {}", ++count));
    caller.Join(RoomTypeCode::Null);
    caller.Send(With(&CreateProfileRequest::UserName, fmt::format("Anna {}", count)));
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

TEST_F(MenuTest, LimitsConnectionsPerAddress) {
  _network.Origin = "192.0.2.7";
  std::vector<std::unique_ptr<RawClient>> clients;
  const auto canConnect = [&] {
    clients.push_back(std::make_unique<RawClient>(_network.MakeClient));
    _server->Run({});
    return clients.back()->IsConnected();
  };
  for (int i = 0; i < 1000; ++i) ASSERT_TRUE(canConnect()) << i;
  EXPECT_FALSE(canConnect());
  clients.erase(clients.begin());
  _server->Run({});
  EXPECT_TRUE(canConnect());
  _network.Origin = "192.0.2.8";
  EXPECT_TRUE(canConnect());
}

TEST_F(MenuTest, LimitsQueueEntriesPerAddress) {
  _network.Origin = "192.0.2.7";
  std::unique_ptr<RawClient> player;
  const auto canEnter = [&](int count) {
    if (count % 20 == 0) player = Player("Anna" + std::to_string(count));  // each client has a limit, too
    player->Join(RoomTypeCode::MatchMaking);
    _server->Run({});
    const RoomTypeCode room = player->Last<JoinRoomResponse>().Descriptor->RoomCode;
    player->Join(RoomTypeCode::Meta);
    return room == RoomTypeCode::MatchMaking;
  };
  int entered = 0;
  while (entered < 1100 && canEnter(entered)) ++entered;
  EXPECT_GE(entered, 1000);
  EXPECT_LT(entered, 1100);
  _network.Origin = "192.0.2.8";
  EXPECT_TRUE(canEnter(0));
}

TEST_F(MenuTest, FillsTheQueueWithBots) {
  const auto anna = Player("Anna");
  const auto bobby = Player("Bobby");
  anna->Join(RoomTypeCode::MatchMaking);
  Run({});
  bobby->Join(RoomTypeCode::MatchMaking);
  Run(1s);
  EXPECT_EQ(
      anna->TakeMessages(),
      "JoinRoomResponse EnterRoomResponse MatchMakingQueueChangedResponse MatchMakingQueueChangedResponse");
  ASSERT_THAT(anna->Last<MatchMakingQueueChangedResponse>().Players, SizeIs(2));
  EXPECT_TRUE(anna->Last<MatchMakingQueueChangedResponse>().Players[0].Inventories.empty());

  ShowStickerRequest sticker;
  sticker.StickerId = 1;
  anna->Send(ShowStickerRequest(sticker));
  anna->Send(std::move(sticker));
  Run(10s);
  EXPECT_EQ(anna->TakeMessages(),
            "ShowStickerResponse MatchMakingQueueChangedResponse MatchMakingQueueChangedResponse "
            "StartMatchResponse")
      << "one sticker, two bots, a match";
  anna->Send(ExitMatchMakingRequest());
  Run({});
  EXPECT_FALSE(anna->Last<ExitMatchMakingResponse>().Success) << "too late";

  anna->Join(RoomTypeCode::PVP);
  anna->Send(ReadyMsg());
  Run(100ms);
  EXPECT_EQ(anna->Last<JoinRoomResponse>().Descriptor->RoomCode, RoomTypeCode::PVP);
  EXPECT_FALSE(anna->Last<StateMsg>().Entities.empty());
}

}  // namespace
}  // namespace kelpo
