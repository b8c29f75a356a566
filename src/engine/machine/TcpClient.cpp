#include "engine/machine/TcpClient.h"

#include <fmt/format.h>

#include <array>
#include <asio/connect.hpp>
#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/post.hpp>
#include <asio/write.hpp>
#include <atomic>
#include <mutex>
#include <stdexcept>
#include <thread>

#include "foundation/LogManager.h"

namespace kelpo {

namespace {

using asio::ip::tcp;

// The one thread for all connections.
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

// Lives until the network's thread is through with it. All but the listener and the flag belong to that
// thread.
class TcpClient::Connection : public std::enable_shared_from_this<Connection> {
 public:
  Connection(tcp::endpoint endpoint, ITcpListener& listener) : _endpoint(endpoint), _listener(&listener) {}

  void Connect() {
    if (_state != State::Idle) return;
    _state = State::Connecting;
    std::error_code error;
    _socket.open(_endpoint.protocol(), error);
    if (!error) _socket.set_option(tcp::no_delay(true), error);
    if (error) return Fail(error);
    _socket.async_connect(_endpoint, [self = shared_from_this()](const std::error_code& result) {
      if (self->_state != State::Connecting) return;
      if (result) return self->Fail(result);
      self->_state = State::Connected;
      self->IsConnected = true;
      self->Tell(&ITcpListener::OnConnected);
      self->Receive();
    });
  }

  void Send(std::vector<std::byte> bytes) {
    if (_state != State::Connected) return;
    _waiting.push_back(std::move(bytes));
    if (_sending.empty()) SendWaiting();
  }

  void Close() {
    const State state = std::exchange(_state, State::Closed);
    IsConnected = false;
    std::error_code ignored;
    _socket.close(ignored);
    if (state == State::Connected) Tell(&ITcpListener::OnDisconnected);
  }

  // Waits for a callback at work, unless that is the caller.
  void Forget() {
    const std::lock_guard lock(_lock);
    _listener = nullptr;
  }

  std::atomic<bool> IsConnected = false;

 private:
  enum class State { Idle, Connecting, Connected, Closed };

  template <typename... Parameters, typename... Arguments>
  void Tell(void (ITcpListener::*what)(Parameters...), const Arguments&... arguments) {
    const std::lock_guard lock(_lock);
    if (_listener == nullptr) return;
    try {
      (_listener->*what)(arguments...);
    } catch (const std::exception& error) {
      Error(LogOf<TcpClient>(), "A listener of the connection failed.", error);
    }
  }

  void Receive() {
    if (_state != State::Connected) return;
    _socket.async_read_some(
        asio::buffer(_received), [self = shared_from_this()](const std::error_code& error, std::size_t size) {
          if (self->_state != State::Connected) return;
          if (error == asio::error::eof) return self->Close();
          if (error) return self->Fail(error);
          self->Tell(&ITcpListener::OnReceived, std::span<const std::byte>(self->_received).first(size));
          self->Receive();
        });
  }

  void SendWaiting() {
    _sending.swap(_waiting);
    std::vector<asio::const_buffer> buffers;
    for (const auto& bytes : _sending) buffers.emplace_back(bytes.data(), bytes.size());
    asio::async_write(_socket, buffers,
                      [self = shared_from_this()](const std::error_code& error, std::size_t) {
                        self->_sending.clear();
                        if (self->_state != State::Connected) return;
                        if (error) return self->Fail(error);
                        if (!self->_waiting.empty()) self->SendWaiting();
                      });
  }

  void Fail(const std::error_code& error) {
    Tell(&ITcpListener::OnSocketError, NameOf(error));
    Close();
  }

  tcp::endpoint _endpoint;
  tcp::socket _socket{Network::Context()};
  State _state = State::Idle;
  std::array<std::byte, 16384> _received;
  std::vector<std::vector<std::byte>> _sending;
  std::vector<std::vector<std::byte>> _waiting;

  std::recursive_mutex _lock;
  ITcpListener* _listener;
};

TcpClient::TcpClient(const std::string& address, int port, ITcpListener& listener) {
  std::error_code error;
  const auto parsed = asio::ip::make_address(address, error);
  if (error || port <= 0 || port > 65535) {
    throw std::invalid_argument(fmt::format("\"{}\", port {}, is no address of a server.", address, port));
  }
  _connection =
      std::make_shared<Connection>(tcp::endpoint(parsed, static_cast<unsigned short>(port)), listener);
}

TcpClient::~TcpClient() {
  _connection->Forget();
  Disconnect();
}

void TcpClient::Connect() {
  asio::post(Network::Context(), [connection = _connection] { connection->Connect(); });
}

void TcpClient::Disconnect() {
  asio::post(Network::Context(), [connection = _connection] { connection->Close(); });
}

void TcpClient::Send(std::vector<std::byte> bytes) {
  asio::post(Network::Context(), [connection = _connection, bytes = std::move(bytes)]() mutable {
    connection->Send(std::move(bytes));
  });
}

bool TcpClient::IsConnected() const { return _connection->IsConnected; }

}  // namespace kelpo
