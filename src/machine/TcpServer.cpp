#include "machine/TcpServer.h"

#include <fmt/format.h>

#include <algorithm>
#include <asio/io_context.hpp>
#include <asio/post.hpp>
#include <asio/steady_timer.hpp>
#include <map>
#include <stdexcept>

#include "foundation/LogManager.h"
#include "machine/IpAddress.h"
#include "machine/TcpStream.h"
#include "machine/Worker.h"

namespace kelpo {

using asio::ip::tcp;

struct TcpServer::Network {
  Network(const tcp::endpoint& endpoint, ITcpServerListener& owner)
      : Acceptor(Context, endpoint), Listener(owner) {
    Acceptor.non_blocking(true);
    Accept();
  }

  void Accept();
  void AddConnection(tcp::socket socket);
  void End(int connection);
  Connection* Find(int connection) const {
    const auto found = Connections.find(connection);
    return found == Connections.end() ? nullptr : found->second.get();
  }

  // An error in the listener is logged; it still gets the next event.
  template <typename... Parameters, typename... Arguments>
  void CallListener(void (ITcpServerListener::*what)(Parameters...), const Arguments&... arguments) {
    try {
      (Listener.*what)(arguments...);
    } catch (const std::exception& error) {
      Error(LogOf<TcpServer>(), "The listener of the server failed.", error);
    }
  }

  asio::io_context Context{1};
  tcp::acceptor Acceptor;
  asio::steady_timer Pause{Context};
  ITcpServerListener& Listener;
  std::map<int, std::shared_ptr<Connection>> Connections;
  int LastConnection = 0;
  std::chrono::steady_clock::time_point LastRun;
  Worker Background;  // ends first, as it uses the context
};

class TcpServer::Connection final : public TcpStream {
 public:
  Connection(tcp::socket socket, Network& network, int number)
      : TcpStream(std::move(socket)), _network(network), _number(number) {}

  std::string Origin() const {
    std::error_code ignored;
    const asio::ip::address address = Unmapped(Socket.remote_endpoint(ignored).address());
    return address.is_loopback() ? ThisMachine : NetworkOf(address);
  }

  void Begin() {
    Open();
    _network.CallListener(&ITcpServerListener::OnConnected, _number);
  }

 private:
  void OnReceived(std::span<const std::byte> bytes) override {
    _network.CallListener(&ITcpServerListener::OnReceived, _number, bytes);
  }
  void OnEnded(const std::error_code&) override { _network.End(_number); }

  Network& _network;
  const int _number;
};

// Accepts many connections for each event. With only one, new clients would wait too long while others never
// stop sending.
void TcpServer::Network::Accept() {
  Acceptor.async_wait(Acceptor.wait_read, [this](const std::error_code&) {
    std::error_code error;
    for (int i = 0; i < 100 && !error; ++i) {
      tcp::socket socket(Context);
      Acceptor.accept(socket, error);
      if (!error) AddConnection(std::move(socket));
    }
    if (!error || error == asio::error::would_block) return Accept();
    // Most likely there are too many connections; some may have ended when it tries again.
    Warn(LogOf<TcpServer>(), fmt::format("Can't accept a connection: {}", error.message()));
    Pause.expires_after(100ms);
    Pause.async_wait([this](const std::error_code&) { Accept(); });
  });
}

void TcpServer::Network::AddConnection(tcp::socket socket) {
  const int number = ++LastConnection;
  const auto connection = std::make_shared<Connection>(std::move(socket), *this, number);
  Connections.emplace(number, connection);
  connection->Begin();
}

void TcpServer::Network::End(int connection) {
  if (Connections.erase(connection) > 0) CallListener(&ITcpServerListener::OnDisconnected, connection);
}

TcpServer::TcpServer(const std::string& address, int port, ITcpServerListener& listener) {
  if (port < 0 || port > 65535) throw std::invalid_argument(fmt::format("{} isn't a valid port.", port));
  std::error_code error;
  const tcp::endpoint endpoint(asio::ip::make_address(address, error), static_cast<unsigned short>(port));
  if (error)
    throw std::runtime_error(fmt::format("\"{}\" isn't an address in numbers, like 127.0.0.1.", address));
  try {
    _network = std::make_unique<Network>(endpoint, listener);
  } catch (const std::system_error& failure) {
    throw std::runtime_error(fmt::format("Can't listen at {}, port {}: {}", address, port, failure.what()));
  }
}

TcpServer::~TcpServer() = default;

int TcpServer::Port() const { return _network->Acceptor.local_endpoint().port(); }

// Handles events for about as long as the caller has been busy since the last run, so that clients that never
// stop sending can't keep the server from its other work. This time begins after the wait: a long one, such
// as a sleep of the machine, would otherwise use it up, and hardly any events would be handled.
void TcpServer::Run(TimeSpan atMost) {
  using Clock = std::chrono::steady_clock;
  const auto limit = std::clamp<Clock::duration>(Clock::now() - _network->LastRun, 20ms, 200ms);
  _network->Context.run_one_for(atMost);
  const auto end = Clock::now() + limit;
  while (_network->Context.poll_one() > 0 && Clock::now() < end) {
  }
  _network->LastRun = Clock::now();
}

void TcpServer::DoInBackground(const std::function<void()>& work, const std::function<void()>& done) {
  _network->Background.Do([&context = _network->Context, work, done] {
    work();
    asio::post(context, done);
  });
}

void TcpServer::Send(int connection, std::vector<std::byte> bytes) {
  if (Connection* found = _network->Find(connection)) found->Send(std::move(bytes));
}

std::size_t TcpServer::Unsent(int connection) const {
  const Connection* found = _network->Find(connection);
  return found == nullptr ? 0 : found->Unsent();
}

std::string TcpServer::Origin(int connection) const {
  const Connection* found = _network->Find(connection);
  return found == nullptr ? std::string() : found->Origin();
}

void TcpServer::Disconnect(int connection) {
  Connection* found = _network->Find(connection);
  if (found == nullptr) return;
  found->Close();
  asio::post(_network->Context, [network = _network.get(), connection] { network->End(connection); });
}

}  // namespace kelpo
