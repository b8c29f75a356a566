#pragma once

#include <string>

#include "engine/device/ExternalServices.h"
#include "protocol/Record.h"

namespace kelpo {

class IMachine;
class Stage;

struct AttributionInstallerConfig {
  Secret DevKey;
  String AppId;
  bool IsDebug = false;

  RECORD(AttributionInstallerConfig, "App", DevKey, AppId, IsDebug)
};

// These start an external service that needs nothing else from the game.
void StartAttribution(IAttributionClient& client, const AttributionInstallerConfig& config);
void StartSocialClient(ISocialClient& client);
// Also reports when the device runs low on memory. The arguments must live as long as the machine may call
// back.
void StartCrashReports(ICrashReportClient& client, IMachine& machine, Stage& stage);

}  // namespace kelpo
