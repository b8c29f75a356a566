#pragma once

#include <cstdint>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

#include "protocol/Record.h"

namespace kelpo {

struct Form;

// The ids of messages on the wire. The end of a name tells the direction: C2S is from client to server, S2C
// from server to client, and A2A both. F is a frontend server, which has the clients' connections.
// clang-format off
ENUMERATION(PlayerMessageType, "Game.Common.Protocol.PlayerMessage",
  Undefined = 0,
  // Login
  AuthS2C = 3, AuthC2S = 39,
  // Profile and items
  GetProfileC2S = 3000, GetProfileS2C = 3001,
  SaveInventorySlots = 3002,
  ChangeBodyC2S = 3004, ChangeBodyS2C = 3005,
  BuyC2S = 3006, BuyS2C = 3007,
  UpdateShownLevelC2S = 3008, UpdateShownLevelS2C = 3009,
  SetTutorialShownC2S = 3010, SetTutorialShownS2C = 3011,
  GetTutorialPlayerC2S = 3012, GetTutorialPlayerS2C = 3013,
  UpdateInventoryC2S = 3014, UpdateInventoryS2C = 3015,
  ChestOpenC2S = 3016, ChestOpenS2C = 3017,
  ChangeNameC2S = 3018, ChangeNameS2C = 3019,
  CreateProfileC2S = 3300, CreateProfileS2C = 3301,
  // Matchmaking
  MatchMakingShowStickerC2S = 4000, MatchMakingShowStickerS2C = 4001,
  MatchMakingQueueChangedS2C = 4002, StartMatchS2C = 4005,
  ExitMatchMakingC2S = 4006, ExitMatchMakingS2C = 4007,
  // Rooms
  JoinRoomC2S = 5000, JoinRoomS2C = 5001,
  EnterRoomC2S = 5010, EnterRoomS2C = 5011,
  // Connection and definitions
  ProtoIdentityDtoC2F = 6600, PingDtoA2A = 6601,
  StaticDataDtoC2S = 6610, StaticDataDtoS2C = 6611,
  VersionCheckFail = 6660, ServerErrorDtoF2C = 6666, ErrorServer = 6667,
  ServerTimeS2C = 6690, GetScheduleLocationC2S = 6691, ScheduleLocationS2C = 6692,
  // Match
  Events = 9000, State = 9001, Ready = 9002, ClosingPvPRoom = 9050, QuitPvPRoom = 9090,
  // Commands of the developer tools
  CC_ScheduleSetCurrentLocationC2S = 10000, CC_ResetTutorialC2S = 10001,
  CC_HandAllInventoryC2S = 10002, CC_HandChestC2S = 10003)
// clang-format on

// Base of all messages between client and server. The messages themselves are in ConnectionMessages.h,
// ProfileMessages.h and MatchMessages.h.
struct PlayerMessage {
  using Type = PlayerMessageType;

  int PacketId = 0;  // set by the connection that sends the message

  virtual ~PlayerMessage() = default;
  virtual Type ClassType() const = 0;

  // Describes one kind of message that can be sent.
  struct Class {
    Type type;
    const Form* form;
    std::unique_ptr<PlayerMessage> (*create)();
  };
  static const std::vector<Class>& Children();
  // Returns null if no message that can be sent has this id.
  static const Class* Find(Type type);
};

// Makes a message and sets one or two of its members.
template <typename TMessage, typename T>
TMessage With(T TMessage::* member, std::type_identity_t<T> value) {
  TMessage message;
  message.*member = std::move(value);
  return message;
}
template <typename TMessage, typename T, typename U>
TMessage With(T TMessage::* member, std::type_identity_t<T> value, U TMessage::* other,
              std::type_identity_t<U> otherValue) {
  TMessage message = With(member, std::move(value));
  message.*other = std::move(otherValue);
  return message;
}

// RECORD for a message. Takes its id, then its members in wire order.
#define MESSAGE(Name, Id, ...)                       \
  static constexpr Type TypeId = Type::Id;           \
  Type ClassType() const override { return TypeId; } \
  RECORD(Name, "Game.Common.Protocol.PlayerMessage", __VA_ARGS__)

}  // namespace kelpo
