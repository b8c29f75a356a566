#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "foundation/TimeSpan.h"

namespace kelpo {

// Receives the events of a server's connections. The number of a connection is never used again.
class ITcpServerListener {
 public:
  virtual ~ITcpServerListener() = default;
  virtual void OnConnected(int connection) = 0;
  // In order, but split anywhere.
  virtual void OnReceived(int connection, std::span<const std::byte> bytes) = 0;
  virtual void OnDisconnected(int connection) = 0;  // once for each connection, whichever side closed it
};

// Accepts connections. To be used on one thread; only Run calls the listener. One exception: between two
// calls of Run, several threads may send to connections and close them, each its own ones.
class ITcpServer {
 public:
  virtual ~ITcpServer() = default;  // closes all connections without calling the listener
  virtual int Port() const = 0;

  // Calls the listener for everything that has happened. If nothing has, waits for it, but at most this long.
  virtual void Run(TimeSpan atMost) = 0;

  // For work that would hold up the connections: runs `work` on another thread, one after the other, and then
  // `done` in Run, which doesn't go on waiting. Networks without threads run both at once, as tests need it.
  // The destructor waits for work that is running, and drops the rest.
  virtual void DoInBackground(const std::function<void()>& work, const std::function<void()>& done) {
    work();
    done();
  }

  // Does nothing if the connection has ended.
  virtual void Send(int connection, std::vector<std::byte> bytes) = 0;
  virtual std::size_t Unsent(int connection) const = 0;  // bytes that the client hasn't taken yet
  virtual void Disconnect(int connection) = 0;           // bytes that are still unsent are lost
  // The client's address. For IPv6 it's only the network (/64), as clients can choose the rest.
  virtual std::string Origin(int connection) const = 0;
  static constexpr const char* ThisMachine = "127.0.0.1";  // the origin of all clients on this machine
};

using MakeTcpServer = std::function<std::unique_ptr<ITcpServer>(const std::string& address, int port,
                                                                ITcpServerListener& listener)>;

class TcpServer final : public ITcpServer {
 public:
  // The address is a literal one of this machine. Port 0 chooses a free port. Throws if it can't listen.
  TcpServer(const std::string& address, int port, ITcpServerListener& listener);
  ~TcpServer() override;
  static std::unique_ptr<ITcpServer> Make(const std::string& address, int port,
                                          ITcpServerListener& listener) {
    return std::make_unique<TcpServer>(address, port, listener);
  }

  int Port() const override;
  void Run(TimeSpan atMost) override;
  void DoInBackground(const std::function<void()>& work, const std::function<void()>& done) override;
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
