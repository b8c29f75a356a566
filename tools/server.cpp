// The game server alone, for several players.

#include <fmt/format.h>
#include <sys/resource.h>

#include <charconv>
#include <csignal>
#include <cstdint>
#include <map>
#include <thread>

#include "definitions/BaseDataFacade.h"
#include "definitions/ConfigurationOfServer.h"
#include "definitions/DefinitionsDto.h"
#include "definitions/DefinitionsFolder.h"
#include "definitions/DefinitionsProtoFormatter.h"
#include "foundation/BackendLoggerProvider.h"
#include "foundation/LimitedLog.h"
#include "foundation/PreciseDateTime.h"
#include "protocol/AppDomainExceptionHandler.h"
#include "reactive/RxExtensions.h"
#include "reactive/RxFacade.h"
#include "scenarios/ScenarioTypes.h"
#include "server/ServerThread.h"

namespace {

constexpr const char* Usage = R"(Usage: server [NAME VALUE]...
  address      where it listens (127.0.0.1: only players on this machine)
  port         of the game (3333)
  web          port for finding the server and its resources (8080)
  data         folder with the players' progress (server-data); among other files it makes one of its own
  definitions  folder with the game's definitions (content/definitions)
  resources    folder with pictures and sounds, as the build makes it (build/release/content/resources)
)";

volatile std::sig_atomic_t isEnding = 0;

// The log of a server that runs for weeks: with dates, and only with warnings and errors from within matches.
class Log final : public kelpo::ILoggerProvider {
 public:
  kelpo::ILogger& GetLogger(const kelpo::TypeDescriptor& type) override {
    return (type.FullName().starts_with("KelpoLogic.") ? _matches : _server).GetLogger(type);
  }

 private:
  static std::vector<kelpo::LogTarget> From(kelpo::LogLevel level) {
    return {{.Level = level, .Layout = "%Y-%m-%d %H:%M:%S.%e %^%-5l%$ %n %* | %v"}};
  }
  kelpo::BackendLoggerProvider _server{From(kelpo::LogLevel::Information)};
  kelpo::BackendLoggerProvider _matches{From(kelpo::LogLevel::Warning)};
};

int PortOf(const std::string& text) {
  std::uint16_t port = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), port);
  if (error != std::errc() || *end != '\0') throw std::invalid_argument(fmt::format("{} is no port.", text));
  return port;
}

// Each player needs a file descriptor, and a process may only have a thousand unless it raises the limit.
void AllowManyFiles() {
  rlimit files{};
  if (getrlimit(RLIMIT_NOFILE, &files) != 0) return;
  files.rlim_cur = files.rlim_max;
  setrlimit(RLIMIT_NOFILE, &files);
}

void Serve(std::map<std::string, std::string>& settings) {
  using namespace kelpo;
  for (const char* folder : {"definitions", "resources"}) {
    if (!std::filesystem::is_directory(settings[folder])) {
      throw std::invalid_argument(fmt::format(
          "there is no folder {}. Start the server in the project's folder, or tell it where its {} are.",
          settings[folder], folder));
    }
  }
  DefinitionsDto definitions = ReadDefinitionsFolder(settings["definitions"]);
  Bytes bytes = DefinitionsProtoFormatter::Format(definitions);
  BaseDataFacade::InitFromDto(std::move(definitions), std::move(bytes));
  GlobalConfiguration::GameVersion.SerializerHash = SERIALIZER_HASH;
  GlobalConfiguration::SetServer(ServerConfig());
  RegisterScenarioTypes();
  ServerThread server({.Address = settings["address"],
                       .GamePort = PortOf(settings["port"]),
                       .WebPort = PortOf(settings["web"]),
                       .DataFolder = settings["data"],
                       .Resources = settings["resources"]});
  fmt::print("Players begin at {}\n", server.DiscoveryUrl());
  std::fflush(stdout);
  while (isEnding == 0) std::this_thread::sleep_for(200ms);
  Info(LogOf<ServerThread>(), "Ends, as it was told to");
  server.Close();
  std::this_thread::sleep_for(500ms);  // some tools send the signal twice, but mean it once
  isEnding = 0;
  while (isEnding == 0 && !server.HasClosed()) std::this_thread::sleep_for(20ms);
}

}  // namespace

int main(int count, char** arguments) {
  std::map<std::string, std::string> settings{{"address", "127.0.0.1"},
                                              {"port", "3333"},
                                              {"web", "8080"},
                                              {"data", "server-data"},
                                              {"definitions", "content/definitions"},
                                              {"resources", "build/release/content/resources"}};
  for (int i = 1; i < count; i += 2) {
    if (i + 1 == count || !settings.contains(arguments[i])) {
      fmt::print(stderr, "{}", Usage);
      return 2;
    }
    settings[arguments[i]] = arguments[i + 1];
  }
  for (const int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { isEnding = 1; });
  AllowManyFiles();
  Log all;
  const kelpo::PreciseDateTime clock;
  kelpo::LimitedLog log(all, clock);
  kelpo::LogManager::Initialize(log);
  const kelpo::AppDomainExceptionHandler lastWords("server");
  const kelpo::RxFacade rx;
  kelpo::RxExtensions::Initialize(rx);
  try {
    Serve(settings);
    kelpo::Info(kelpo::LogOf<kelpo::ServerThread>(), "Has ended");
  } catch (const std::exception& error) {
    kelpo::Error(kelpo::LogOf<kelpo::ServerThread>(), fmt::format("The server can't run: {}", error.what()));
    return 1;
  }
}
