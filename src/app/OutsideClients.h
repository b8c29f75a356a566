#pragma once

#include <string>

#include "engine/machine/OutsideServices.h"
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

// What is only started, once, and then minds its own business.
void StartAttribution(IAttributionClient& client, const AttributionInstallerConfig& config);
void StartSocialClient(ISocialClient& client);
// Also reports whenever the device runs out of memory. All must outlive the machine's calls.
void StartCrashReports(ICrashReportClient& client, IMachine& machine, Stage& stage);

}  // namespace kelpo
