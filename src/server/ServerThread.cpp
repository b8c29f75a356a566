#include "server/ServerThread.h"

#include <fmt/format.h>

#include <memory>

#include "foundation/PreciseDateTime.h"
#include "foundation/SystemClock.h"
#include "server/CheckContent.h"
#include "server/GameServer.h"
#include "server/WebHost.h"

namespace kelpo {
namespace {

struct Running {
  explicit Running(const ServerThread::Options& options)
      : Game({.Address = options.Address,
              .Port = options.GamePort,
              .DataFolder = options.DataFolder,
              .Role = options.Role,
              .BuildsInBackground = true},
             &TcpServer::Make, Clock, WallClock),
        Web(options.Address, options.WebPort, Game.Port(), options.Resources) {}

  PreciseDateTime Clock;
  SystemClock WallClock;
  GameServer Game;
  WebHost Web;
};

}  // namespace

ServerThread::ServerThread(const Options& options) {
  CheckContent(options.Resources);
  auto running = std::make_unique<Running>(options);
  TryLevels(running->Game);
  const bool isV6 = options.Address.find(':') != std::string::npos;
  const std::string host = isV6 ? "[" + options.Address + "]" : options.Address;
  _discoveryUrl = fmt::format("http://{}:{}/server", host, running->Web.Port());
  _thread = std::thread([this, running = std::move(running)] {
    while (!_isEnding && !running->Game.HasClosed()) {
      running->Game.Run(100ms);
      if (_isClosing.exchange(false)) running->Game.Close();
    }
    running->Game.Close();  // pays the players of running matches
    _hasClosed = true;
  });
}

ServerThread::~ServerThread() {
  _isEnding = true;
  _thread.join();
}

}  // namespace kelpo
