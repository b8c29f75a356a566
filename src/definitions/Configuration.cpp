#include "definitions/Configuration.h"

#include <fmt/format.h>

#include <functional>

#include "definitions/ConfigurationOfServer.h"
#include "foundation/LogManager.h"

namespace kelpo {
namespace {

Optional<ClientConfig> client;
Optional<ServerConfig> server;

// Replaces an invalid ServerFps. With more than 1000 frames per second, a frame would take 0 whole
// milliseconds, and other code divides by that number.
template <typename Config>
void PrepareFrames(Optional<Config>& config) {
  if (!config.has_value()) return;
  if (config->ServerFps <= 0 || config->ServerFps > 1000) {
    Warn(LogOf<BaseConfig>(),
         fmt::format("ServerFps can't be {}. Using {}", config->ServerFps, BaseConfig::DefaultServerFps));
    config->ServerFps = BaseConfig::DefaultServerFps;
  }
  config->FpsDelta();  // calculated now: several threads read it later
}

std::uint32_t HashOf(const String& text) {
  return text.IsAbsent() ? 0 : static_cast<std::uint32_t>(std::hash<std::string>()(text));
}

}  // namespace

std::string ConfigHost::ToText() const {
  return fmt::format("Host[{}]: {}:{} ResourceDir: {} ForceClearCacheVersion: {}", Name, Ip, Port,
                     ResourceDir, ForceClearCacheVersion);
}

int ConfigHost::GetHashCode() const {
  return static_cast<int>(((HashOf(Name) * 397) ^ HashOf(Ip)) * 397 ^ static_cast<std::uint32_t>(Port));
}

int BaseConfig::FpsDelta() const {
  if (_fpsDelta < 0) _fpsDelta = ServerFps == 0 ? 0 : 1000 / ServerFps;
  return _fpsDelta;
}

void ClientConfig::SelectHost(int id) {
  const int count = static_cast<int>(Hosts.size());
  if (id >= count) {
    Error(LogOf<BaseConfig>(), fmt::format("Only {} hosts configured. You call {}", count, id));
  }
  _selectedHostId = id >= 0 && id < count ? id : -1;
}

Optional<ConfigHost> ClientConfig::SelectedHost() const {
  if (_selectedHostId < 0 || _selectedHostId >= static_cast<int>(Hosts.size())) return DefaultHost;
  return Hosts[_selectedHostId];
}

const BaseConfig& GlobalConfiguration::Shared() {
  if (server.has_value()) return *server;
  return *client;
}

ClientConfig& GlobalConfiguration::Client() { return *client; }

void GlobalConfiguration::SetClient(Optional<ClientConfig> config) {
  PrepareFrames(config);
  client = std::move(config);
}

ServerConfig& GlobalConfiguration::Server() { return *server; }

void GlobalConfiguration::SetServer(Optional<ServerConfig> config) {
  PrepareFrames(config);
  server = std::move(config);
}

}  // namespace kelpo
