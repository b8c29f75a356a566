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
  String Ip;
  int Port = 0;
  String ResourceDir;             // where the resource server keeps this server's resources
  String ForceClearCacheVersion;  // another one than last time clears the client's cache of bundles

  EndpointPayload ToEndpoint() const { return {Ip, Port}; }
  std::string ToText() const;
  int GetHashCode() const;

  friend bool operator==(const ConfigHost& a, const ConfigHost& b) {
    return a.Name == b.Name && a.Ip == b.Ip && a.Port == b.Port;
  }

  RECORD(ConfigHost, "Game.Common.Configurations", Name, Ip, Port, ResourceDir, ForceClearCacheVersion)
};

// What client and server share: above all how fast the match runs.
struct BaseConfig {
  static constexpr int DefaultServerFps = 10;

  int ServerFps = DefaultServerFps;
  Optional<ConfigHost> DefaultHost;

  // A frame in milliseconds. Keeps its first answer, whatever becomes of ServerFps.
  int FpsDelta() const;

 private:
  mutable int _fpsDelta = -1;
};

struct ClientConfig : BaseConfig {
  bool PlayerIsBot = false;
  List<ConfigHost> Hosts;

  // The host at this place of the list; the default one for any other number.
  void SelectHost(int id);
  Optional<ConfigHost> SelectedHost() const;

  RECORD(ClientConfig, "Game.Common.Configurations", ServerFps, DefaultHost, PlayerIsBot, Hosts)

 private:
  int _selectedHostId = -1;
};

// The configuration that the whole process runs by. Start-up sets it before anything else reads it; reading
// what isn't set is an error.
class GlobalConfiguration {
 public:
  static inline BotConfig Bot;
  static inline kelpo::GameVersion GameVersion;

  // The server's where one is set, else the client's.
  static const BaseConfig& Shared();

  static ClientConfig& Client();
  static void SetClient(Optional<ClientConfig> config);
  static ServerConfig& Server();
  static void SetServer(Optional<ServerConfig> config);
};

}  // namespace kelpo
