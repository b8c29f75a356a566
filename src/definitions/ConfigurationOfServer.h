#pragma once

#include "definitions/Configuration.h"

namespace kelpo {

// How to reach an outside service.
struct ServiceConfig {
  Secret ConnectionString;
  String SourceName;
  String UserName;
  Secret Password;
};

struct MetricsServiceConfig : ServiceConfig {
  float ReportIntervalSeconds = 0;
};

struct BotServiceConfig {
  int WaitFirstInterval = 0;  // milliseconds
  int WaitNextInterval = 0;
};

// Of these settings, this project's server uses only BotService and WaitPlayersTimeSeconds. It stores players
// in a file and not in DataBase.
struct ServerConfig : BaseConfig {
  int MinPlayers = 1;
  int SoftParallelWorkersCount = 6;
  int HardParallelWorkersCount = 1;
  String ServerIp = "127.0.0.1";
  String ServerDiscovery = Empty;
  String ResourceDir = Empty;
  String ForceClearCacheVersion = Empty;
  ServiceConfig DataBase{"mongodb://127.0.0.1:27017/?retryWrites=true", "kelpo_db", Empty, Empty};
  BotServiceConfig BotService{5000, 3000};
  Optional<MetricsServiceConfig> Metric;
  int WaitPlayersTimeSeconds = 30;
  int ReplacePlayersWithBotsTimeoutSeconds = 40;
  TimeSpan PeerInactivityTimeout = 30min;
  bool Production = false;
};

}  // namespace kelpo
