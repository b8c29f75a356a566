#include "machine/TcpClient.h"

#include <fmt/format.h>

#include <asio/io_context.hpp>
#include <asio/post.hpp>
#include <atomic>
#include <mutex>
#include <stdexcept>
#include <thread>

#include "foundation/LogManager.h"
#include "machine/TcpStream.h"

namespace kelpo {

namespace {

using asio::ip::tcp;

// The network thread, which serves all connections.
class Network {
 public:
  static asio::io_context& Context() {
    static Network network;
    return network._context;
  }

 private:
  Network() : _thread([this] { _context.run(); }) {}
  ~Network() {
    _context.stop();
    _thread.join();
  }

  asio::io_context _context{1};
  asio::executor_work_guard<asio::io_context::executor_type> _work = asio::make_work_guard(_context);
  std::thread _thread;
};

std::string NameOf(const std::error_code& error) {
  static const std::pair<std::error_code, const char*> names[] = {
      {asio::error::connection_refused, "ConnectionRefused"},
      {asio::error::connection_reset, "ConnectionReset"},
      {asio::error::connection_aborted, "ConnectionAborted"},
      {asio::error::broken_pipe, "ConnectionReset"},
      {asio::error::timed_out, "TimedOut"},
      {asio::error::host_unreachable, "HostUnreachable"},
      {asio::error::network_unreachable, "NetworkUnreachable"},
      {asio::error::network_down, "NetworkDown"},
      {asio::error::access_denied, "AccessDenied"},
      {asio::error::no_descriptors, "TooManyOpenSockets"},
  };
  for (const auto& [known, name] : names) {
    if (known == error) return name;
  }
  return "SocketError";
}

}  // namespace

// Can outlive the TcpClient, as the network thread may still use it. Only that thread touches the members,
// except for the listener and IsConnected.
class TcpClient::Connection final : public TcpStream {
 public:
  Connection(tcp::endpoint endpoint, ITcpListener& listener)
      : TcpStream(Network::Context()), _endpoint(endpoint), _listener(&listener) {}

  void Connect() {
    if (std::exchange(_state, State::Begun) != State::Idle) return;
    Socket.async_connect(_endpoint, [this, self = shared_from_this()](const std::error_code& error) {
      if (_state == State::Over) return;
      if (error) return CallListener(&ITcpListener::OnSocketError, NameOf(error));
      IsConnected = true;
      Open();
      CallListener(&ITcpListener::OnConnected);
    });
  }

  void Disconnect() {
    _state = State::Over;
    Close();
    Ended();
  }

  // No callback is called after this. Waits for one that is running, unless that one is the caller.
  void RemoveListener() {
    const std::lock_guard lock(_lock);
    _listener = nullptr;
  }

  std::atomic<bool> IsConnected = false;

 private:
  enum class State { Idle, Begun, Over };

  template <typename... Parameters, typename... Arguments>
  void CallListener(void (ITcpListener::*what)(Parameters...), const Arguments&... arguments) {
    const std::lock_guard lock(_lock);
    if (_listener == nullptr) return;
    try {
      (_listener->*what)(arguments...);
    } catch (const std::exception& error) {
      Error(LogOf<TcpClient>(), "A listener of the connection failed.", error);
    }
  }

  void OnReceived(std::span<const std::byte> bytes) override {
    CallListener(&ITcpListener::OnReceived, bytes);
  }
  void OnEnded(const std::error_code& error) override {
    if (error) CallListener(&ITcpListener::OnSocketError, NameOf(error));
    Ended();
  }
  void Ended() {
    if (IsConnected.exchange(false)) CallListener(&ITcpListener::OnDisconnected);
  }

  tcp::endpoint _endpoint;
  State _state = State::Idle;

  std::recursive_mutex _lock;
  ITcpListener* _listener;
};

TcpClient::TcpClient(const std::string& address, int port, ITcpListener& listener) {
  std::error_code error;
  const auto parsed = asio::ip::make_address(address, error);
  if (error || port <= 0 || port > 65535) {
    throw std::invalid_argument(fmt::format("\"{}\", port {}, isn't a valid server address.", address, port));
  }
  _connection =
      std::make_shared<Connection>(tcp::endpoint(parsed, static_cast<unsigned short>(port)), listener);
}

TcpClient::~TcpClient() {
  _connection->RemoveListener();
  Disconnect();
}

void TcpClient::Connect() {
  asio::post(Network::Context(), [connection = _connection] { connection->Connect(); });
}

void TcpClient::Disconnect() {
  asio::post(Network::Context(), [connection = _connection] { connection->Disconnect(); });
}

void TcpClient::Send(std::vector<std::byte> bytes) {
  asio::post(Network::Context(), [connection = _connection, bytes = std::move(bytes)]() mutable {
    connection->Send(std::move(bytes));
  });
}

bool TcpClient::IsConnected() const { return _connection->IsConnected; }

}  // namespace kelpo
