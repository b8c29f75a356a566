#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "foundation/TimeSpan.h"

namespace kelpo {

// Hears of the connections to a server, each known by a number that is never used again.
class ITcpServerListener {
 public:
  virtual ~ITcpServerListener() = default;
  virtual void OnConnected(int connection) = 0;
  // In their order, cut anywhere.
  virtual void OnReceived(int connection, std::span<const std::byte> bytes) = 0;
  virtual void OnDisconnected(int connection) = 0;  // once for each, whoever ended it
};

// Takes in connections. Everything happens on the one thread that calls it, and the listener is only called
// by Run. Between two runs several threads may send, each to connections of its own.
class ITcpServer {
 public:
  virtual ~ITcpServer() = default;  // ends all connections, without a word
  virtual int Port() const = 0;

  // Tells the listener what has happened. Waits until something does, but no longer than this.
  virtual void Run(TimeSpan atMost) = 0;

  // A number whose connection has ended does no harm.
  virtual void Send(int connection, std::vector<std::byte> bytes) = 0;
  virtual std::size_t Unsent(int connection) const = 0;  // bytes that the client hasn't taken yet
  virtual void Disconnect(int connection) = 0;           // what is unsent is lost
  // The address it comes from; of IPv6 the half that its user can't choose. 127.0.0.1 is this machine.
  virtual std::string Origin(int connection) const = 0;
};

using MakeTcpServer = std::function<std::unique_ptr<ITcpServer>(const std::string& address, int port,
                                                                ITcpServerListener& listener)>;

class TcpServer final : public ITcpServer {
 public:
  // A literal address of this machine; port 0 takes a free one. An address that can't be had is an error.
  TcpServer(const std::string& address, int port, ITcpServerListener& listener);
  ~TcpServer() override;
  static std::unique_ptr<ITcpServer> Make(const std::string& address, int port,
                                          ITcpServerListener& listener) {
    return std::make_unique<TcpServer>(address, port, listener);
  }

  int Port() const override;
  void Run(TimeSpan atMost) override;
  void Send(int connection, std::vector<std::byte> bytes) override;
  std::size_t Unsent(int connection) const override;
  void Disconnect(int connection) override;
  std::string Origin(int connection) const override;

 private:
  class Connection;
  struct Network;
  std::unique_ptr<Network> _network;
};

}  // namespace kelpo
