#pragma once

#include <memory>
#include <string>

#include "protocol/ConnectionMessages.h"

namespace kelpo {

ENUMERATION(ServiceMessageType, "Tormelin.Cli.Server.Networking.Packets.ServiceMessage",
            BackendIdentityDtoB2F = 1, BackendConnectedDtoF2B = 2, BackendReadyDtoB2F = 3,
            PlayerAuthDtoB2F = 60, PlayerSessionRequestDtoF2B = 61, PlayerSessionReadyDtoB2F = 62,
            PlayerInfoChangedDtoB2F = 70, PlayerMessageDtoF2B = 100, PlayerMessageDtoB2F = 101,
            PlayerDisconnectDtoS2S = 666)

// Base of all messages between frontend servers (F), which have the clients' connections, and backends (B).
struct ServiceMessage {
  using Type = ServiceMessageType;

  virtual ~ServiceMessage() = default;
  virtual Type ClassType() const = 0;
};

// Implements ClassType for a message of this type.
template <ServiceMessageType type>
struct ServiceMessageOf : ServiceMessage {
  Type ClassType() const final { return type; }
};

struct BackendIdentityDtoB2F : ServiceMessageOf<ServiceMessageType::BackendIdentityDtoB2F> {
  int Id = 0;
};

struct BackendConnectedDtoF2B : ServiceMessageOf<ServiceMessageType::BackendConnectedDtoF2B> {
  StatusCode Code{};

  std::string ToText() const;
};

struct BackendReadyDtoB2F : ServiceMessageOf<ServiceMessageType::BackendReadyDtoB2F> {};

struct PlayerAuthDtoB2F : ServiceMessageOf<ServiceMessageType::PlayerAuthDtoB2F> {
  StatusCode Code{};
  int PendingId = 0;
  int PlayerId = 0;
  String PlayerName;
  int SessionId = 0;
};

struct PlayerSessionRequestDtoF2B : ServiceMessageOf<ServiceMessageType::PlayerSessionRequestDtoF2B> {
  int PlayerId = 0;
  kelpo::Platform Platform{};
  int SessionId = 0;
};

struct PlayerSessionReadyDtoB2F : ServiceMessageOf<ServiceMessageType::PlayerSessionReadyDtoB2F> {
  int PlayerId = 0;
};

struct PlayerInfoChangedDtoB2F : ServiceMessageOf<ServiceMessageType::PlayerInfoChangedDtoB2F> {
  int PlayerId = 0;
};

struct PlayerMessageDtoF2B : ServiceMessageOf<ServiceMessageType::PlayerMessageDtoF2B> {
  int PlayerId = 0;
  PlayerMessageType PlayerMessageTypeCode{};
  std::shared_ptr<PlayerMessage> Message;
};

struct PlayerMessageDtoB2F : ServiceMessageOf<ServiceMessageType::PlayerMessageDtoB2F> {
  Array<int> PlayerIds;
  PlayerMessageType PlayerMessageTypeCode{};
  std::shared_ptr<PlayerMessage> Message;
};

struct PlayerDisconnectDtoS2S : ServiceMessageOf<ServiceMessageType::PlayerDisconnectDtoS2S> {
  int PlayerId = 0;
  ServerErrorCode Code{};
};

}  // namespace kelpo
