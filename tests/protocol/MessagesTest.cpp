#include <gmock/gmock.h>

#include <set>

#include "protocol/ClientProtoFormatter.h"
#include "protocol/Codec.h"
#include "protocol/ConnectionMessages.h"
#include "protocol/Hex.h"
#include "protocol/MatchMessages.h"
#include "protocol/PrettyPrint.h"
#include "protocol/ProfileMessages.h"
#include "protocol/UserProfileName.h"
#include "protocol/fixtures/FromHex.h"

namespace kelpo {
namespace {

using testing::HasSubstr;
using testing::ThrowsMessage;

struct Row {
  int id;
  const char* name;
  std::size_t items;
};

constexpr Row Messages[] = {
    {39, "AuthRequest", 3},
    {3, "AuthResponse", 6},
    {6600, "ProtoIdentityDtoC2F", 3},
    {6666, "ServerErrorDtoF2C", 2},
    {6601, "PingDtoA2A", 3},
    {6690, "ServerTimeS2C", 2},
    {6691, "GetScheduleLocationC2S", 1},
    {6692, "ScheduleLocationS2C", 3},
    {6610, "DefsRequest", 2},
    {6611, "DefsResponse", 2},
    {6660, "WrongVersionResponse", 2},
    {5000, "JoinRoomRequest", 2},
    {5001, "JoinRoomResponse", 2},
    {5010, "EnterRoomRequest", 1},
    {5011, "EnterRoomResponse", 1},
    {3000, "GetProfileRequest", 1},
    {3001, "GetProfileResponse", 2},
    {3002, "SaveInventorySlotsRequest", 2},
    {3004, "ChangeBodyOperationRequest", 2},
    {3005, "ChangeBodyOperationResponse", 2},
    {3006, "BuyOperationRequest", 2},
    {3007, "BuyOperationResponse", 2},
    {3016, "ChestOpenOperationRequest", 2},
    {3017, "ChestOpenOperationResponse", 3},
    {3008, "UpdateShownLevelRequest", 2},
    {3009, "UpdateShownLevelResponse", 2},
    {3010, "SetTutorialShownRequest", 2},
    {3011, "SetTutorialShownResponse", 1},
    {3012, "GetTutorialPlayerC2S", 1},
    {3013, "GetTutorialPlayerS2C", 2},
    {3014, "UpdateInventoryOperationRequest", 2},
    {3015, "UpdateInventoryOperationResponse", 2},
    {3018, "ChangeNameOperationRequest", 2},
    {3019, "ChangeNameOperationResponse", 2},
    {3300, "CreateProfileRequest", 2},
    {3301, "CreateProfileResponse", 2},
    {4000, "ShowStickerRequest", 2},
    {4001, "ShowStickerResponse", 3},
    {4002, "MatchMakingQueueChangedResponse", 2},
    {4005, "StartMatchResponse", 2},
    {4006, "ExitMatchMakingRequest", 1},
    {4007, "ExitMatchMakingResponse", 2},
    {9000, "EventsMsg", 2},
    {9001, "StateMsg", 3},
    {9002, "ReadyMsg", 2},
    {9050, "MatchResultsResponse", 2},
    {9090, "QuitPvPRoom", 2},
    {10000, "CC_ScheduleSetCurrentLocationC2S", 2},
    {10001, "CC_ResetTutorialC2S", 1},
    {10002, "CC_HandAllInventoryC2S", 1},
    {10003, "CC_HandChestC2S", 1},
};

// Gives every member a different value, so that a member that isn't sent is noticed.
void Fill(const Form& form, void* value, int& next) {
  const auto put = [&]<typename T>(T content) { *static_cast<T*>(value) = std::move(content); };
  ++next;
  switch (form.kind) {
    case Form::Kind::Int:
      return put(next);
    case Form::Kind::Long:
      return put(std::int64_t{next} << 33);
    case Form::Kind::Byte:
      return put(static_cast<std::uint8_t>(200 + next));
    case Form::Kind::Bool:
      return put(true);
    case Form::Kind::String:
      return put(String(std::to_string(next)));
    case Form::Kind::Secret:
      return put(Secret(std::to_string(next)));
    case Form::Kind::Bytes:
      return put(Bytes{1, 2, static_cast<std::uint8_t>(next)});
    case Form::Kind::DateTime:
      return put(DateTime{TimeSpan{next}});
    case Form::Kind::Enumeration:
      return SetNumber(form, value, next);
    case Form::Kind::Optional:
    case Form::Kind::List:
    case Form::Kind::Map:
      form.holder->clear(value, true);
      return Fill(*form.item, form.holder->append(value), next);
    default:
      for (const auto& member : form.members) Fill(*member.form, member.In(value), next);
  }
}

TEST(Messages, CanBeSentAndReceived) {
  const auto& classes = PlayerMessage::Children();
  ASSERT_EQ(classes.size(), std::size(Messages));

  for (std::size_t i = 0; i < classes.size(); ++i) {
    const auto& [type, form, create] = classes[i];
    EXPECT_EQ(static_cast<int>(type), Messages[i].id);
    EXPECT_EQ(form->name, std::string("Game.Common.Protocol.PlayerMessage.") + Messages[i].name);
    EXPECT_EQ(form->members.size(), Messages[i].items) << form->name;

    const auto message = create();
    EXPECT_EQ(message->ClassType(), type);
    int next = 0;
    Fill(*form, dynamic_cast<void*>(message.get()), next);

    ClientProtoFormatter formatter;
    const auto received = formatter.ReadPlayerMessages(formatter.Format(*message));
    ASSERT_EQ(received.size(), 1u);
    EXPECT_EQ(received[0].type, type);
    EXPECT_TRUE(
        Equal(*form, dynamic_cast<void*>(message.get()), dynamic_cast<void*>(received[0].message.get())))
        << PrettyPrint(*form, dynamic_cast<void*>(received[0].message.get()));
  }
}

// A message that is missing in PlayerMessage::Children would be sent as an empty envelope.
TEST(Messages, HaveAClassForEveryIdThatIsSent) {
  using Type = PlayerMessage::Type;
  for (const auto& [name, number] : FormOf<Type>().enumerators) {
    const bool isSent = Type(number) != Type::Undefined && Type(number) != Type::ErrorServer;
    EXPECT_EQ(PlayerMessage::Find(Type(number)) != nullptr, isSent) << name;
  }
  EXPECT_EQ(ToHexString(ClientProtoFormatter().Format(ErrorServerMessage())).substr(24), "c7001e");
}

TEST(Messages, EncodeTheirMembersInWireOrder) {
  ChestOpenOperationRequest open;
  open.ChestId = 7;
  open.PacketId = 1;
  EXPECT_EQ(ToHexString(Encode(open)), "920701");

  ChangeNameOperationRequest rename;
  rename.Name = "a";
  EXPECT_EQ(ToHexString(Encode(rename)), "92a16100");

  ExitMatchMakingResponse left;
  left.Success = true;
  EXPECT_EQ(ToHexString(Encode(left)), "92c300");

  ReadyMsg ready;
  ready.NetControllersEvents = Empty;
  EXPECT_EQ(ToHexString(Encode(ready)), "920090");
}

TEST(ClientProtoFormatter, WrapsMessagesInEnvelopeAndFrame) {
  PingDtoA2A ping;
  ping.PacketId = 1;
  EXPECT_EQ(ToHexString(ClientProtoFormatter().Format(ping)),
            "515a5f4e50"  // QZ_NP
            "0a0000"
            "34038815"
            "c7071ed119c993010000");
}

TEST(ClientProtoFormatter, ContinuesAfterAnUnknownId) {
  std::vector<std::uint8_t> stream = FromHex("000000000000000000000000 c7071e d11a0b 93010000");
  PrefixedProtocol(GameServerPrefix()).Write(stream);
  ClientProtoFormatter formatter;
  const auto ping = formatter.Format(PingDtoA2A());
  stream.insert(stream.end(), ping.begin(), ping.end());

  const auto received = formatter.ReadPlayerMessages(stream);
  ASSERT_EQ(received.size(), 2u);
  EXPECT_EQ(received[0].type, PlayerMessage::Type::ErrorServer);
  EXPECT_EQ(received[0].message, nullptr);
  EXPECT_NE(dynamic_cast<PingDtoA2A*>(received[1].message.get()), nullptr);
}

TEST(ClientProtoFormatter, RejectsInvalidEnvelopes) {
  const std::pair<const char*, const char*> cases[] = {
      {"", "Unexpected code 0xff at 0"},
      {"c0", "Unexpected code 0xc0 at 1"},
      {"c7001e", "Unexpected code 0xff at 3"},
      {"c7021f2790", "Got unexpected extended type code 31 for 'Game.Common.Protocol.PlayerMessage'"},
      {"c7021e2790",
       "Expected 3 items, got 0 while reading entity 'Game.Common.Protocol.PlayerMessage.AuthRequest'"},
      {"c7021e2783", "Map serialization type is not supported"},
  };
  for (const auto& [hex, message] : cases) {
    EXPECT_THAT([hex = hex] { ReadEnvelope(FromHex(hex)); }, ThrowsMessage<InvalidData>(HasSubstr(message)))
        << hex;
  }
}

TEST(AuthRequest, NeverShowsItsToken) {
  AuthRequest request;
  request.AuthType = AuthType::Device;
  EXPECT_EQ(request.ToText(), "Type: Device DId: NONE]");

  request.Token = "secret";
  EXPECT_EQ(request.ToText(), "Type: Device DId: ***]");
  EXPECT_EQ(PrettyPrint(request), "AuthRequest { PacketId : 0,AuthType : Device,Token : *** }");
}

TEST(GameVersion, HasAJsonLikeText) {
  GameVersion version;
  version.Version = "1.2";
  version.Branch = "main";
  EXPECT_EQ(version.ToText(),
            R"({"Version": "1.2", "Build": "", "Branch": "main", "GitHash": "", "SerializerHash": ""})");
}

TEST(InventorySlotEntry, KnowsWhatIsEquipped) {
  InventorySlotEntry slots;
  EXPECT_TRUE(slots.IsSelected(0));  // all four items are 0
  slots.Perks = {7};
  EXPECT_TRUE(slots.IsSelected(7));
  EXPECT_FALSE(slots.IsSelected(8));

  slots.Perks = std::nullopt;
  EXPECT_FALSE(slots.IsSelected(7));
  EXPECT_FALSE(slots.DeepClone().Perks.IsAbsent());
}

TEST(UserProfileName, HasFourToTwelveCharacters) {
  const std::pair<String, bool> cases[] = {
      {std::nullopt, false},          {"abc", false},           {"abcd", true},
      {"abcdefghijkl", true},         {"abcdefghijklm", false}, {"\u00E4\u00F6\u00FC", false},
      {"\U0001F600\U0001F600", true},  // four code units in UTF-16
  };
  for (const auto& [name, isValid] : cases) EXPECT_EQ(UserProfileName::IsNameValid(name), isValid) << name;
}

}  // namespace
}  // namespace kelpo
