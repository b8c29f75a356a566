#include "screens/title/FeedbackMail.h"

#include <fmt/format.h>

#include "definitions/Configuration.h"
#include "engine/device/Machine.h"
#include "engine/picture/Device.h"

namespace kelpo {

void OpenFeedbackMail(IMachine& machine, const std::string& address) {
  const MachineFacts device = machine.Facts();
  const Device* screen = Device::Current();
  const GraphicsFacts graphics = screen == nullptr ? GraphicsFacts{} : screen->Facts();
  const GameVersion& version = GlobalConfiguration::GameVersion;

  std::string body = "\n\n---------------\n";
  const auto add = [&body](const char* what, const auto& value) {
    body += fmt::format("{}: {}\n", what, value);
  };
  add("Device model", device.Model);
  add("OS", device.OperatingSystem);
  add("Processor type", device.Processor);
  add("Processor frequency", device.ProcessorFrequency);
  add("System memory size", device.MemorySize);
  add("Graphics device vendor", graphics.Vendor);
  add("Graphics device name", graphics.Name);
  add("Graphics device version", graphics.Version);
  add("Graphics memory size", graphics.MemorySize);
  add("Screen size", screen == nullptr ? "" : fmt::format("{}x{}", screen->Width(), screen->Height()));
  add("Device ID", machine.DeviceId() + "\n");
  add("Git hash", version.GitHash);
  add("Branch", version.Branch);
  add("Build", version.Build);
  add("Version", version.Version);
  add("SerializerHash", version.SerializerHash);
  machine.OpenAddress(fmt::format("mailto:{}?subject={}&body={}", address, EscapeForAddress("Feedback"),
                                  EscapeForAddress(body)));
}

}  // namespace kelpo
