#pragma once

#include <string>

#include "protocol/GameVersion.h"
#include "protocol/PlayerMessage.h"
#include "protocol/StatusCode.h"

namespace kelpo {

ENUMERATION(AuthType, "Game.Common.Protocol.PlayerMessage", UNKNOWN = 0, Device = 1, SocialGoogle = 2,
            SocialApple = 3, ServerToken = 10, Mob = 100)

ENUMERATION(Platform, "Game.Common.Protocol.PlayerMessage", Unknown = 0, Web = 1, MobileAndroid = 2,
            MobileApple = 3, MobileWindows = 4, Standalone = 6)

ENUMERATION(ServerErrorCode, "Game.Common.Protocol.PlayerMessage", None = 0, BackendUnavailable = 1,
            FrontendConnectionLimit = 2, AuthErrorLimit = 3, ConcurrentConnected = 4, Inactivity = 6,
            BadBehavior = 7, ConnectionStateBroken = 666)

ENUMERATION_OF(std::uint8_t, LoginResultTypeCode, "Brantix.Common.Entities.Enums", Success = 0, Incorrect = 1,
               Ban = 2, NoService = 3, NoUserEntry = 4, ErrorData = 10, ServerCountAccess = 100, Self = 200,
               DropServer = 250, VersionClient = 251)

ENUMERATION(UserRoleCode, "Game.Common.Entities.Enums", User = 0, Moderator = 1, Bot = 5, Admin = 9)

ENUMERATION(RoomTypeCode, "Game.Common.Protocol", Null = 0, Authenticate = 1, Registration = 2, Wait = 3,
            Meta = 4, MatchMaking = 5, PVP = 6, Tutorial = 7)

// The first message on a connection.
struct ProtoIdentityDtoC2F : PlayerMessage {
  int Version = 0;
  kelpo::Platform Platform{};

  MESSAGE(ProtoIdentityDtoC2F, ProtoIdentityDtoC2F, PacketId, Version, Platform)
};

struct AuthRequest : PlayerMessage {
  kelpo::AuthType AuthType{};
  Secret Token;  // the device's id, or the token of the platform's sign-in

  std::string ToText() const;

  MESSAGE(AuthRequest, AuthC2S, PacketId, AuthType, Token)
};

struct AuthResponse : PlayerMessage {
  StatusCode Code{};
  LoginResultTypeCode Status{};  // anything but Success refuses the login
  Secret SessionId;
  std::int64_t UserId = 0;
  UserRoleCode UserRole{};

  MESSAGE(AuthResponse, AuthS2C, PacketId, Code, Status, SessionId, UserId, UserRole)
};

// The other side answers with the same RequestId.
struct PingDtoA2A : PlayerMessage {
  int RequestId = 0;
  int Latency = 0;

  MESSAGE(PingDtoA2A, PingDtoA2A, PacketId, RequestId, Latency)
};

struct DefsRequest : PlayerMessage {
  Optional<GameVersion> Version;

  MESSAGE(DefsRequest, StaticDataDtoC2S, PacketId, Version)
};

// The game's definitions: an encoded DefinitionsDto.
struct DefsResponse : PlayerMessage {
  Bytes Defs;

  MESSAGE(DefsResponse, StaticDataDtoS2C, PacketId, Defs)
};

// Tells the client that it is too old.
struct WrongVersionResponse : PlayerMessage {
  Optional<GameVersion> Version;

  MESSAGE(WrongVersionResponse, VersionCheckFail, PacketId, Version)
};

struct ServerErrorDtoF2C : PlayerMessage {
  ServerErrorCode Code{};

  MESSAGE(ServerErrorDtoF2C, ServerErrorDtoF2C, PacketId, Code)
};

// Never sent.
struct ErrorServerMessage : PlayerMessage {
  String Message = Empty;
  bool Disconnect = false;

  Type ClassType() const override { return Type::ErrorServer; }
};

struct ServerTimeS2C : PlayerMessage {
  DateTime ServerDatetime;

  MESSAGE(ServerTimeS2C, ServerTimeS2C, PacketId, ServerDatetime)
};

struct GetScheduleLocationC2S : PlayerMessage {
  MESSAGE(GetScheduleLocationC2S, GetScheduleLocationC2S, PacketId)
};

// Which day of the location schedule it is, and when that day ends.
struct ScheduleLocationS2C : PlayerMessage {
  DateTime ScheduleExpiration;
  int CurrentScheduleIndex = 0;

  MESSAGE(ScheduleLocationS2C, ScheduleLocationS2C, PacketId, ScheduleExpiration, CurrentScheduleIndex)
};

// The room that the server put the player into.
struct JoinRoomDescriptor {
  RoomTypeCode RoomCode{};
  int LocationId = 0;  // the level of a battle room
  String RoomInstanceId;

  RECORD(JoinRoomDescriptor, "Game.Common.Protocol", RoomCode, LocationId, RoomInstanceId)
};

// With room type Null the server chooses.
struct JoinRoomRequest : PlayerMessage {
  RoomTypeCode RequestedRoomType{};

  MESSAGE(JoinRoomRequest, JoinRoomC2S, PacketId, RequestedRoomType)
};

struct JoinRoomResponse : PlayerMessage {
  Optional<JoinRoomDescriptor> Descriptor;

  MESSAGE(JoinRoomResponse, JoinRoomS2C, PacketId, Descriptor)
};

struct EnterRoomRequest : PlayerMessage {
  MESSAGE(EnterRoomRequest, EnterRoomC2S, PacketId)
};

struct EnterRoomResponse : PlayerMessage {
  MESSAGE(EnterRoomResponse, EnterRoomS2C, PacketId)
};

}  // namespace kelpo
