#pragma once

#include "definitions/Configuration.h"

namespace kelpo {

// The messages between clients and the discovery service, as JSON over HTTP.

// The request.
struct ClientInfo {
  Secret DeviceId;
  GameVersion Version;
  int Platform = 0;  // a MachineKind

  RECORD(ClientInfo, "Game.Client.ServerDiscovery", DeviceId, Version, Platform)
};

ENUMERATION(ServerDiscoveryErrorCode, "Game.Client.ServerDiscovery", Success = 0, NoServers = 1,
            OldVersion = 2)

struct ServerDiscoveryResponse {
  bool IsAutoConnect = false;  // to the first host, without asking the player
  ServerDiscoveryErrorCode ErrorCode{};
  List<ConfigHost> Hosts;

  RECORD(ServerDiscoveryResponse, "Game.Client.ServerDiscovery", IsAutoConnect, ErrorCode, Hosts)
};

}  // namespace kelpo
