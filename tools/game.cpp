// The game.

#include "app/Game.h"

#include <SDL.h>
#include <fmt/format.h>
#include <malloc.h>

#include <memory>
#include <regex>

#include "engine/Application.h"
#include "foundation/BackendLoggerProvider.h"
#include "reactive/RxExtensions.h"
#include "reactive/RxFacade.h"

namespace {

constexpr const char* Usage = R"(Usage: arena [NAME VALUE]...
  server   where to ask for game servers, as HOST or http://HOST:8080/server (a server of its own)
  data     folder for what the game remembers (the system's); among other files it makes one of its own
)";

// Completes an address that may be only a host, with or without a port: all servers use the same path.
std::string WholeAddress(const std::string& address) {
  static const std::regex host("(https?://)?([^/:]+)(:[0-9]+)?(/server)?/?");
  std::smatch part;
  if (!std::regex_match(address, part, host)) return address;
  if (part[1].matched) return fmt::format("{}{}{}/server", part.str(1), part.str(2), part.str(3));
  return fmt::format("http://{}{}/server", part.str(2), part[3].matched ? part.str(3) : ":8080");
}

std::filesystem::path ProgramFolder() {
  const std::unique_ptr<char, decltype(&SDL_free)> path(SDL_GetBasePath(), SDL_free);
  return path.get();
}

}  // namespace

int main(int count, char** arguments) {
  mallopt(M_MMAP_THRESHOLD, 1 << 20);  // returns the large buffers for reading pictures to the system at once
  kelpo::Game::Options options{.Content = ProgramFolder() / "content"};
  for (int i = 1; i < count; i += 2) {
    const std::string name = arguments[i];
    if (i + 1 == count || (name != "server" && name != "data" && name != "deviceId")) {
      fmt::print(stderr, "{}", Usage);
      return 2;
    }
    if (name == "server") options.DiscoveryUrl = WholeAddress(arguments[i + 1]);
    if (name == "data") options.DataFolder = arguments[i + 1];
  }
  kelpo::BackendLoggerProvider log({{.Level = kelpo::LogLevel::Information}});
  kelpo::LogManager::Initialize(log);
  const kelpo::RxFacade rx;
  kelpo::RxExtensions::Initialize(rx);
  try {
    kelpo::Application application("Arena");
    const kelpo::Game game(application.TheStage(), options);
    application.Run();
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "Arena", error.what(), nullptr);
    return 1;
  }
}
