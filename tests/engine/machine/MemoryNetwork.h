#pragma once

#include <algorithm>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <utility>

#include "engine/machine/TcpClient.h"
#include "engine/machine/TcpServer.h"
#include "foundation/IClock.h"

namespace kelpo {

// Connects clients to a server within one thread. What they send is delivered when the network runs, in the
// order in which it was sent; the server's Run does that, too. With a clock and a delay it arrives later, as
// on a bad network.
class MemoryNetwork {
 public:
  const IClock* Clock = nullptr;
  std::function<TimeSpan()> Delay;   // of the next message
  std::string Origin = "127.0.0.1";  // of the clients
  bool AnswersAtOnce = false;  // before the client's Send returns, as can happen with a single processor
  // Runs the server's work in the background; by default at once.
  std::function<void(std::function<void()> work, std::function<void()> done)> Background;

  MakeTcpClient MakeClient = [this](const std::string&, int, ITcpListener& listener) {
    return std::make_unique<ClientEnd>(*this, listener);
  };
  MakeTcpServer MakeServer = [this](const std::string&, int, ITcpServerListener& listener) {
    return std::make_unique<ServerEnd>(*this, listener);
  };

  void BreakConnections() {
    for (const auto& client : _clients) Disconnect(client.first);
  }

  void Run() {
    while (!_messages.empty() && _messages.begin()->first <= Now()) {
      const auto next = _messages.extract(_messages.begin());
      next.mapped()();
    }
  }

 private:
  class ClientEnd final : public ITcpClient {
   public:
    ClientEnd(MemoryNetwork& network, ITcpListener& listener)
        : _network(network), _number(++network._lastConnection) {
      _network._clients[_number] = {&listener};
    }
    ~ClientEnd() override {
      _network._clients[_number].Listener = nullptr;
      Disconnect();
    }
    void Connect() override {
      _network.Schedule(_number, [&network = _network, number = _number] { network.Connect(number); });
    }
    void Disconnect() override {
      _network.Schedule(_number, [&network = _network, number = _number] { network.Disconnect(number); });
    }
    void Send(std::vector<std::byte> bytes) override {
      _network.Schedule(_number, [&network = _network, number = _number, bytes = std::move(bytes)] {
        const bool isHeard = network._server != nullptr && network._clients[number].IsConnected;
        if (isHeard) network._server->OnReceived(number, bytes);
      });
      if (_network.AnswersAtOnce) _network.Run();
    }
    bool IsConnected() const override { return _network._clients[_number].IsConnected; }

   private:
    MemoryNetwork& _network;
    const int _number;
  };

  class ServerEnd final : public ITcpServer {
   public:
    ServerEnd(MemoryNetwork& network, ITcpServerListener& listener) : _network(network) {
      _network._server = &listener;
    }
    ~ServerEnd() override {
      _network._server = nullptr;
      for (const auto& client : _network._clients) Disconnect(client.first);
    }
    int Port() const override { return 1; }
    void Run(TimeSpan) override { _network.Run(); }
    void DoInBackground(const std::function<void()>& work, const std::function<void()>& done) override {
      if (_network.Background) return _network.Background(work, done);
      ITcpServer::DoInBackground(work, done);
    }
    void Send(int connection, std::vector<std::byte> bytes) override {
      _network._clients[connection].Unsent += bytes.size();
      _network.Schedule(-connection, [&network = _network, connection, bytes = std::move(bytes)] {
        Client& client = network._clients[connection];
        client.Unsent -= bytes.size();
        if (client.IsConnected && client.Listener != nullptr) client.Listener->OnReceived(bytes);
      });
    }
    std::size_t Unsent(int connection) const override { return _network._clients[connection].Unsent; }
    std::string Origin(int) const override { return _network.Origin; }
    void Disconnect(int connection) override {
      _network.Schedule(-connection, [&network = _network, connection] { network.Disconnect(connection); });
    }

   private:
    MemoryNetwork& _network;
  };

  struct Client {
    ITcpListener* Listener = nullptr;  // null: the client is destroyed
    bool IsConnected = false;
    std::size_t Unsent = 0;  // bytes on their way to the client
  };

  DateTime Now() const { return Clock == nullptr ? DateTime() : Clock->Now(); }

  // Keeps the order of messages with the same `direction`: the number of the connection, negative for
  // messages from the server.
  void Schedule(int direction, std::function<void()> arrive) {
    const std::lock_guard lock(_lock);
    DateTime& last = _lastArrivals[direction];
    last = std::max(last, Now() + (Delay ? Delay() : TimeSpan()));
    _messages.emplace(last, std::move(arrive));
  }

  void Connect(int number) {
    Client& client = _clients[number];
    if (client.Listener == nullptr) return;
    if (_server == nullptr) return client.Listener->OnSocketError("ConnectionRefused");
    client.IsConnected = true;
    _server->OnConnected(number);
    client.Listener->OnConnected();
  }

  void Disconnect(int number) {
    Client& client = _clients[number];
    if (!std::exchange(client.IsConnected, false)) return;
    if (_server != nullptr) _server->OnDisconnected(number);
    if (client.Listener != nullptr) client.Listener->OnDisconnected();
  }

  std::mutex _lock;  // matches send to their players from several threads
  std::multimap<DateTime, std::function<void()>> _messages;  // by arrival time
  std::map<int, DateTime> _lastArrivals;
  std::map<int, Client> _clients;
  ITcpServerListener* _server = nullptr;
  int _lastConnection = 0;
};

}  // namespace kelpo
