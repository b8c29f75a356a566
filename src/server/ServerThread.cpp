#include "server/ServerThread.h"

#include <fmt/format.h>

#include <memory>
#include <stdexcept>

#include "definitions/BaseDataFacade.h"
#include "definitions/DefValidators.h"
#include "foundation/PreciseDateTime.h"
#include "server/GameServer.h"
#include "server/WebHost.h"

namespace kelpo {
namespace {

struct Running {
  explicit Running(const ServerThread::Options& options)
      : Game({options.Address, options.GamePort, options.DataFolder, options.Role}, &TcpServer::Make, Clock),
        Web(options.Address, options.WebPort, Game.Port(), options.Resources) {}

  PreciseDateTime Clock;
  GameServer Game;
  WebHost Web;
};

}  // namespace

ServerThread::ServerThread(const Options& options) {
  if (const auto error = ValidateDefs(BaseDataFacade::Instance())) throw std::invalid_argument(*error);
  auto running = std::make_unique<Running>(options);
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
