#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace kelpo {

// Receives the events of one connection, on the network thread and one at a time.
class ITcpListener {
 public:
  virtual ~ITcpListener() = default;
  virtual void OnConnected() = 0;
  virtual void OnDisconnected() = 0;  // once for each connection that was established
  virtual void OnReceived(std::span<const std::byte> bytes) = 0;  // in order, but split anywhere
  virtual void OnSocketError(const std::string& name) = 0;        // couldn't be established, or was lost
};

// One connection to a server. Thread-safe; no call blocks.
class ITcpClient {
 public:
  virtual ~ITcpClient() = default;
  virtual void Connect() = 0;
  virtual void Disconnect() = 0;
  virtual void Send(std::vector<std::byte> bytes) = 0;  // dropped if there is no connection
  virtual bool IsConnected() const = 0;
};

using MakeTcpClient =
    std::function<std::unique_ptr<ITcpClient>(const std::string& address, int port, ITcpListener& listener)>;

// Sends small messages without delay. The listener isn't called any more after the destructor. Its callbacks
// may destroy the client, too.
class TcpClient final : public ITcpClient {
 public:
  // The address is a literal one, IPv4 or IPv6; throws for anything else.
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
