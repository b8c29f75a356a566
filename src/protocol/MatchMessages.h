#pragma once

#include "protocol/PlayerMessage.h"
#include "protocol/UserProfileEntry.h"

namespace kelpo {

ENUMERATION(QuitPvPRoomReason, "Game.Common.Protocol.PlayerMessage", PvPLogicError = 0,
            ConnectTimeoutExceeded = 1)

// The players now waiting for a match.
struct MatchMakingQueueChangedResponse : PlayerMessage {
  List<UserProfileEntry> Players;

  MESSAGE(MatchMakingQueueChangedResponse, MatchMakingQueueChangedS2C, PacketId, Players)
};

// Shows a sticker to all players in the queue.
struct ShowStickerRequest : PlayerMessage {
  int StickerId = 0;

  MESSAGE(ShowStickerRequest, MatchMakingShowStickerC2S, PacketId, StickerId)
};

struct ShowStickerResponse : PlayerMessage {
  int UserId = 0;
  int StickerId = 0;

  MESSAGE(ShowStickerResponse, MatchMakingShowStickerS2C, PacketId, UserId, StickerId)
};

struct StartMatchResponse : PlayerMessage {
  String Descriptor;

  MESSAGE(StartMatchResponse, StartMatchS2C, PacketId, Descriptor)
};

struct ExitMatchMakingRequest : PlayerMessage {
  MESSAGE(ExitMatchMakingRequest, ExitMatchMakingC2S, PacketId)
};

struct ExitMatchMakingResponse : PlayerMessage {
  bool Success = false;

  MESSAGE(ExitMatchMakingResponse, ExitMatchMakingS2C, Success, PacketId)
};

// The player's input since the last ReadyMsg. ReplicaWriter encodes the events.
struct ReadyMsg : PlayerMessage {
  List<Bytes> NetControllersEvents = Empty;

  MESSAGE(ReadyMsg, Ready, PacketId, NetControllersEvents)
};

// Changes in the match. ReplicaWriter encodes the events.
struct EventsMsg : PlayerMessage {
  List<Bytes> Events;

  MESSAGE(EventsMsg, Events, PacketId, Events)
};

// An entity in a StateMsg: its id, and the network player that it belongs to.
struct EntityDescription {
  int NodeId = 0;
  int NetPlayerId = 0;

  RECORD(EntityDescription, "Game.Common.Protocol.PlayerMessage", NodeId, NetPlayerId)
};

// The whole state of the match. ReplicaWriter encodes the entities.
struct StateMsg : PlayerMessage {
  Bytes Entities;
  List<EntityDescription> EntityDescriptions;

  MESSAGE(StateMsg, State, PacketId, Entities, EntityDescriptions)
};

// One player's result.
struct MatchResultDto {
  int ProfileId = 0;  // the player's id in the match
  int Place = 0;
  int Experience = 0;
  int Score = 0;  // the sum of the next three
  int ScoreKelpos = 0;
  int ScoreZombieKills = 0;
  int ScoreKillAssists = 0;
  int TransferredKelpos = 0;  // brought to collectors
  int ZombiesKilled = 0;
  int KillAssists = 0;
  int Rating = 0;  // the change, not the total

  RECORD(MatchResultDto, "Game.Common.Protocol", ProfileId, Place, Experience, Score, ScoreKelpos,
         ScoreZombieKills, ScoreKillAssists, TransferredKelpos, ZombiesKilled, KillAssists, Rating)
};

// Ends the match.
struct MatchResultsResponse : PlayerMessage {
  List<MatchResultDto> Results;

  MESSAGE(MatchResultsResponse, ClosingPvPRoom, PacketId, Results)
};

// Removes the player from the match.
struct QuitPvPRoom : PlayerMessage {
  QuitPvPRoomReason Reason{};

  MESSAGE(QuitPvPRoom, QuitPvPRoom, PacketId, Reason)
};

// Commands of the developer tools.

struct CC_ScheduleSetCurrentLocationC2S : PlayerMessage {
  int CurrentLocationId = 0;

  MESSAGE(CC_ScheduleSetCurrentLocationC2S, CC_ScheduleSetCurrentLocationC2S, PacketId, CurrentLocationId)
};

struct CC_ResetTutorialC2S : PlayerMessage {
  MESSAGE(CC_ResetTutorialC2S, CC_ResetTutorialC2S, PacketId)
};

struct CC_HandAllInventoryC2S : PlayerMessage {
  MESSAGE(CC_HandAllInventoryC2S, CC_HandAllInventoryC2S, PacketId)
};

struct CC_HandChestC2S : PlayerMessage {
  MESSAGE(CC_HandChestC2S, CC_HandChestC2S, PacketId)
};

}  // namespace kelpo
