#include "app/ExternalClients.h"

#include <fmt/format.h>

#include "engine/device/Machine.h"
#include "engine/picture/Device.h"
#include "engine/stage/Stage.h"
#include "foundation/LogManager.h"

namespace kelpo {

void StartAttribution(IAttributionClient& client, const AttributionInstallerConfig& config) {
  client.SetDebug(config.IsDebug);
  client.Initialize(config.DevKey, config.AppId);
  client.Start();
}

void StartSocialClient(ISocialClient& client) {
  if (client.IsInitialized()) return client.ActivateApp();
  client.Initialize([&client] {
    if (client.IsInitialized()) return client.ActivateApp();
    Error(LogOf<ISocialClient>(), "The social client can't be initialized.");
  });
}

void StartCrashReports(ICrashReportClient& client, IMachine& machine, Stage& stage) {
  client.CheckDependencies([&client, &machine, &stage](const std::string& problem) {
    if (!problem.empty())
      return Warn(LogOf<ICrashReportClient>(), "Crash reports are unavailable: " + problem);
    Warn(LogOf<ICrashReportClient>(), "Crash reports go to " + client.ProjectId());
    client.SetVerbose(true);
    stage.Post([&client, &machine] {
      client.SetCollecting(true);
      client.ReportException("This is only a test of the crash reports.");
      Warn(LogOf<ICrashReportClient>(),
           client.IsCollecting() ? "Crash reports isReady" : "Crash reports failed");
      const Device* graphics = Device::Current();
      const int graphicsMemory = graphics == nullptr ? 0 : graphics->Facts().MemorySize;
      machine.WhenMemoryIsLow([&client, graphicsMemory, memory = machine.Facts().MemorySize] {
        client.ReportException(fmt::format("low memory sys_mem:{} gfx_mem:{}", memory, graphicsMemory));
      });
    });
  });
}

}  // namespace kelpo
