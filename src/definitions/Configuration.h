#pragma once

#include <string>

#include "definitions/ConfigurationOfBots.h"
#include "protocol/EndpointPayload.h"
#include "protocol/GameVersion.h"
#include "protocol/Record.h"

namespace kelpo {

struct ServerConfig;

// A game server to choose from. Two with the same name, address and port are the same server.
struct ConfigHost {
  String Name;
  String Ip;  // in numbers; in an answer to ServerDiscovery, empty means the machine that has answered
  int Port = 0;
  String ResourceDir;             // where the resource server keeps this server's resources
  String ForceClearCacheVersion;  // the client clears its cache of bundles when this changes

  EndpointPayload ToEndpoint() const { return {Ip, Port}; }
  std::string ToText() const;
  int GetHashCode() const;

  friend bool operator==(const ConfigHost& a, const ConfigHost& b) {
    return a.Name == b.Name && a.Ip == b.Ip && a.Port == b.Port;
  }

  RECORD(ConfigHost, "Game.Common.Configurations", Name, Ip, Port, ResourceDir, ForceClearCacheVersion)
};

// Settings that both client and server have.
struct BaseConfig {
  static constexpr int DefaultServerFps = 10;

  int ServerFps = DefaultServerFps;
  Optional<ConfigHost> DefaultHost;

  // The length of a frame in milliseconds. The first call stores it; later changes of ServerFps do nothing.
  int FpsDelta() const;

 private:
  mutable int _fpsDelta = -1;
};

// The client's settings. The program's bundle holds them as "EmbeddedServerConfig".
struct ClientConfig : BaseConfig {
  bool PlayerIsBot = false;
  List<ConfigHost> Hosts;

  // Selects the host with this index in Hosts. Any other number selects the default host.
  void SelectHost(int id);
  Optional<ConfigHost> SelectedHost() const;

  RECORD(ClientConfig, "Game.Common.Configurations", ServerFps, DefaultHost, PlayerIsBot, Hosts)

 private:
  int _selectedHostId = -1;
};

// The configuration of the whole process. Set it at start-up: reading a configuration that isn't set throws.
class GlobalConfiguration {
 public:
  static inline BotConfig Bot;
  static inline kelpo::GameVersion GameVersion;

  // Returns the server's configuration if it is set, otherwise the client's.
  static const BaseConfig& Shared();

  static ClientConfig& Client();
  static void SetClient(Optional<ClientConfig> config);
  static ServerConfig& Server();
  static void SetServer(Optional<ServerConfig> config);
};

}  // namespace kelpo
