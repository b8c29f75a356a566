#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace kelpo {

// Hears of a connection, on the network's own thread and never twice at the same time.
class ITcpListener {
 public:
  virtual ~ITcpListener() = default;
  virtual void OnConnected() = 0;
  virtual void OnDisconnected() = 0;                              // once for every connection that stood
  virtual void OnReceived(std::span<const std::byte> bytes) = 0;  // in their order, cut anywhere
  virtual void OnSocketError(const std::string& name) = 0;        // the connection has ended, or never stood
};

// One connection to a server. Every call returns at once, from any thread.
class ITcpClient {
 public:
  virtual ~ITcpClient() = default;
  virtual void Connect() = 0;
  virtual void Disconnect() = 0;
  virtual void Send(std::vector<std::byte> bytes) = 0;  // lost when there is no connection
  virtual bool IsConnected() const = 0;
};

using MakeTcpClient =
    std::function<std::unique_ptr<ITcpClient>(const std::string& address, int port, ITcpListener& listener)>;

// Sends small messages without delay. Once it is destroyed its listener isn't called any more; its own
// callbacks may do that, too.
class TcpClient final : public ITcpClient {
 public:
  // The address is a literal one, IPv4 or IPv6; anything else is an error.
  TcpClient(const std::string& address, int port, ITcpListener& listener);
  ~TcpClient() override;
  static std::unique_ptr<ITcpClient> Make(const std::string& address, int port, ITcpListener& listener) {
    return std::make_unique<TcpClient>(address, port, listener);
  }

  void Connect() override;
  void Disconnect() override;
  void Send(std::vector<std::byte> bytes) override;
  bool IsConnected() const override;

 private:
  class Connection;
  std::shared_ptr<Connection> _connection;
};

}  // namespace kelpo
