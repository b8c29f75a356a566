// The game.

#include "app/Game.h"

#include <SDL.h>
#include <arpa/inet.h>
#include <fmt/format.h>
#include <malloc.h>

#include <CLI/CLI.hpp>
#include <clocale>
#include <csignal>
#include <memory>
#include <regex>

#include "engine/Application.h"
#include "foundation/BackendLoggerProvider.h"
#include "reactive/RxExtensions.h"
#include "reactive/RxFacade.h"

namespace {

// Completes a host, with or without a port, to the address at which its server tells clients where to
// connect.
std::string WholeAddress(const std::string& address) {
  if (in6_addr v6; inet_pton(AF_INET6, address.c_str(), &v6) == 1) return WholeAddress("[" + address + "]");
  static const std::regex host(R"(\s*(https?://)?([^/:\s]+|\[[^/\]]+\])(:[0-9]+)?(/server)?/?\s*)",
                               std::regex::icase);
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
  std::signal(SIGPIPE, SIG_IGN);  // a program that the log is piped to may end before the game
  // SIGHUP comes when the terminal is closed. The game then ends as with SIGTERM, which SDL handles, so that
  // a running match is paid. nohup sets SIGHUP to be ignored, and that must stay so.
  const auto quit = [](int) { std::raise(SIGTERM); };
  if (std::signal(SIGHUP, quit) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
  std::setlocale(LC_CTYPE, "C.UTF-8");  // servers can have names with letters such as ü
  mallopt(M_MMAP_THRESHOLD, 1 << 20);   // returns the memory for decoding pictures to the system at once
  kelpo::Game::Options options{.Content = ProgramFolder() / "content"};
  CLI::App app("The game. Without --server it starts a server of its own, with bots.");
  app.add_option("--server", options.DiscoveryUrl,
                 "Server to play on: HOST, HOST:PORT or http://HOST:PORT/server")
      ->transform(WholeAddress);
  app.add_option("--data", options.DataFolder,
                 "Folder for settings and progress; if it holds other files, a new folder is made in it");
  // AuthenticationManager looks for it in the command line itself, but the login at the start doesn't use it.
  app.add_subcommand("deviceId", "Accepted without effect: the game logs in with the device's own id")
      ->add_option("ID")
      ->required();
  CLI11_PARSE(app, count, arguments);

  kelpo::BackendLoggerProvider log({{.Level = kelpo::LogLevel::Information}});
  kelpo::LogManager::Initialize(log);
  const kelpo::RxFacade rx;
  kelpo::RxExtensions::Initialize(rx);
  try {
    kelpo::Application application("Arena");
    if (application.Screen().Window() == nullptr)
      fmt::print(stderr, "There is no display, so the game runs without a window\n");
    kelpo::Game game(application.TheStage(), options);
    application.RememberFullScreen(game.Settings);
    application.Run();
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "Arena", error.what(), nullptr);
    return 1;
  }
}
