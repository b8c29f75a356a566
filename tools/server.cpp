// The game server on its own, for several players.

#include <fmt/format.h>
#include <sys/resource.h>

#include <CLI/CLI.hpp>
#include <asio/ip/udp.hpp>
#include <csignal>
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

// Each connection takes a file descriptor, and a process gets only about a thousand by default.
void AllowManyFiles() {
  rlimit files{};
  if (getrlimit(RLIMIT_NOFILE, &files) != 0) return;
  files.rlim_cur = files.rlim_max;
  setrlimit(RLIMIT_NOFILE, &files);
}

// The address of this machine in its network. Connecting a UDP socket sends nothing, but chooses that
// address.
std::string OwnAddress() {
  asio::io_context context;
  asio::ip::udp::socket socket(context);
  std::error_code isOffline;
  socket.connect({asio::ip::make_address("198.51.100.1"), 9}, isOffline);  // any address outside will do
  return isOffline ? "ADDRESS-OF-THIS-MACHINE" : socket.local_endpoint().address().to_string();
}

void PrintHowToJoin(const kelpo::ServerThread::Options& options) {
  const auto address = asio::ip::make_address(options.Address);
  std::string host = address.is_unspecified() ? OwnAddress() : options.Address;
  if (host.find(':') != std::string::npos) host = "[" + host + "]";
  fmt::print("Ready. Players join with: ./play --server {}:{}\n", host, options.WebPort);
  if (address.is_loopback())
    fmt::print("Only players on this machine can join. For others, start with --address 0.0.0.0\n");
}

void Serve(const std::filesystem::path& definitionsFolder, const kelpo::ServerThread::Options& options) {
  using namespace kelpo;
  DefinitionsDto definitions = ReadDefinitionsFolder(definitionsFolder);
  Bytes bytes = DefinitionsProtoFormatter::Format(definitions);
  BaseDataFacade::InitFromDto(std::move(definitions), std::move(bytes));
  GlobalConfiguration::GameVersion.SerializerHash = SERIALIZER_HASH;
  GlobalConfiguration::SetServer(ServerConfig());
  RegisterScenarioTypes();
  ServerThread server(options);
  PrintHowToJoin(options);
  std::fflush(stdout);
  while (isEnding == 0) std::this_thread::sleep_for(200ms);
  Info(LogOf<ServerThread>(), "Stopping: running matches end now");
  server.Close();
  std::this_thread::sleep_for(500ms);  // some tools send the signal twice in a row, which counts as one
  isEnding = 0;
  while (isEnding == 0 && !server.HasClosed()) std::this_thread::sleep_for(20ms);
}

}  // namespace

int main(int count, char** arguments) {
  const std::filesystem::path content =
      std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content";
  std::filesystem::path definitions = content / "definitions";
  kelpo::ServerThread::Options options{
      .GamePort = 3333, .WebPort = 8080, .DataFolder = "server-data", .Resources = content / "resources"};
  CLI::App app("The game server.");
  app.option_defaults()->always_capture_default();
  app.add_option("--address", options.Address, "Address to listen on; the default serves only this machine");
  app.add_option("--port", options.GamePort, "Port of the game")->check(CLI::Range(1, 65535));
  app.add_option("--web", options.WebPort, "Port where clients find the game and its resources")
      ->check(CLI::Range(1, 65535));
  app.add_option("--data", options.DataFolder,
                 "Folder for the players' progress; if it holds other files, a new folder is made in it");
  app.add_option("--definitions", definitions, "Folder with the game's definitions")
      ->check(CLI::ExistingDirectory);
  app.add_option("--resources", options.Resources, "Folder with pictures and sounds, as the build makes it")
      ->check(CLI::ExistingDirectory);
  CLI11_PARSE(app, count, arguments);

  const auto stop = [](int) { isEnding = 1; };
  for (const int signal : {SIGINT, SIGTERM}) std::signal(signal, stop);
  // SIGHUP comes when the terminal is closed. nohup sets it to be ignored, and that must stay so.
  if (std::signal(SIGHUP, stop) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
  // Ctrl+C also ends a program that the log is piped to, such as tee. The next line of the log would kill the
  // server before the players are paid.
  std::signal(SIGPIPE, SIG_IGN);
  AllowManyFiles();
  Log all;
  const kelpo::PreciseDateTime clock;
  kelpo::LimitedLog log(all, clock);
  kelpo::LogManager::Initialize(log);
  // Logs uncaught exceptions. It is never destroyed, as it would then log each normal end as an error.
  [[maybe_unused]] static const auto& exceptionLogger = *new kelpo::AppDomainExceptionHandler("server");
  const kelpo::RxFacade rx;
  kelpo::RxExtensions::Initialize(rx);
  try {
    Serve(definitions, options);
    kelpo::Info(kelpo::LogOf<kelpo::ServerThread>(), "Stopped");
  } catch (const std::exception& error) {
    kelpo::Error(kelpo::LogOf<kelpo::ServerThread>(), fmt::format("The server can't run: {}", error.what()));
    return 1;
  }
}
