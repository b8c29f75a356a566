#pragma once

#include <algorithm>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <utility>
#include <vector>

#include "foundation/IClock.h"
#include "machine/TcpClient.h"
#include "machine/TcpServer.h"

namespace kelpo {

// Connects clients to a server within one thread. What they send is delivered when the network runs, in the
// order in which it was sent; the server's Run does that, too. With a clock and a delay it arrives later, as
// on a bad network.
class MemoryNetwork {
 public:
  // The way between some clients and the server.
  struct Line {
    std::function<TimeSpan()> Delay;  // of the next message, in either direction
  };

  const IClock* Clock = nullptr;
  std::shared_ptr<Line> Usual = std::make_shared<Line>();  // of the clients that MakeClient makes
  std::string Origin = "127.0.0.1";                        // of the clients
  bool AnswersAtOnce = false;   // before the client's Send returns, as can happen with a single processor
  bool IsServerPaused = false;  // what arrives there waits
  // Runs the server's work in the background; by default at once.
  std::function<void(std::function<void()> work, std::function<void()> done)> Background;

  MakeTcpClient ClientOn(std::shared_ptr<const Line> line) {
    return [this, line](const std::string&, int, ITcpListener& listener) {
      return std::make_unique<ClientEnd>(*this, line, listener);
    };
  }
  MakeTcpClient MakeClient = ClientOn(Usual);
  MakeTcpServer MakeServer = [this](const std::string&, int, ITcpServerListener& listener) {
    return std::make_unique<ServerEnd>(*this, listener);
  };

  // Nothing gets through the line's present connections any more. Both sides notice it after some time.
  void Break(const Line& line, TimeSpan noticedAfter = {}) {
    for (auto& [number, connection] : _connections) {
      if (connection.Line.get() != &line || std::exchange(connection.IsBroken, true)) continue;
      Deliver(ToServer, Now() + noticedAfter, [this, number = number] { CloseForServer(number); });
      Deliver(ToClient, Now() + noticedAfter, [this, number = number] { LoseForClient(number); });
    }
  }

  void Run() {
    while (!IsServerPaused && !_waiting.empty()) {
      for (const auto& arrive : std::exchange(_waiting, {})) arrive();
    }
    while (!_messages.empty() && _messages.begin()->first <= Now()) {
      auto next = _messages.extract(_messages.begin());
      auto& [receiver, arrive] = next.mapped();
      if (receiver == ToServer && IsServerPaused) {
        _waiting.push_back(std::move(arrive));
      } else {
        arrive();
      }
    }
  }

 private:
  enum Receiver { ToServer, ToClient };
  using Arrival = std::function<void()>;

  class ClientEnd final : public ITcpClient {
   public:
    ClientEnd(MemoryNetwork& network, std::shared_ptr<const Line> line, ITcpListener& listener)
        : _network(network), _number(++network._lastConnection) {
      _network._connections[_number] = {std::move(line), &listener};
    }
    ~ClientEnd() override {
      _network._connections[_number].Client = nullptr;
      Disconnect();
    }
    void Connect() override {
      _network.Send(ToServer, _number, [&network = _network, number = _number] { network.Connect(number); });
    }
    void Disconnect() override {
      _network.Deliver(ToClient, _network.Now(),
                       [&network = _network, number = _number] { network.CloseForClient(number); });
      _network.Send(ToServer, _number,
                    [&network = _network, number = _number] { network.CloseForServer(number); });
    }
    void Send(std::vector<std::byte> bytes) override {
      _network.Send(ToServer, _number, [&network = _network, number = _number, bytes = std::move(bytes)] {
        const Connection& connection = network._connections[number];
        if (connection.IsOpenForServer && !connection.IsClosing) network._server->OnReceived(number, bytes);
      });
      if (_network.AnswersAtOnce) _network.Run();
    }
    bool IsConnected() const override { return _network._connections[_number].IsOpenForClient; }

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
      for (auto& [number, connection] : _network._connections) {
        if (std::exchange(connection.IsOpenForServer, false)) EndForClient(number);
      }
    }
    int Port() const override { return 1; }
    void Run(TimeSpan) override { _network.Run(); }
    void DoInBackground(const std::function<void()>& work, const std::function<void()>& done) override {
      if (_network.Background) return _network.Background(work, done);
      ITcpServer::DoInBackground(work, done);
    }
    void Send(int connection, std::vector<std::byte> bytes) override {
      _network._connections[connection].Unsent += bytes.size();
      _network.Send(ToClient, connection, [&network = _network, connection, bytes = std::move(bytes)] {
        Connection& receiver = network._connections[connection];
        receiver.Unsent -= bytes.size();
        if (receiver.IsOpenForClient && receiver.Client != nullptr) receiver.Client->OnReceived(bytes);
      });
    }
    std::size_t Unsent(int connection) const override { return _network._connections[connection].Unsent; }
    std::string Origin(int) const override { return _network.Origin; }
    void Disconnect(int connection) override {
      _network._connections[connection].IsClosing = true;
      _network.Deliver(ToServer, _network.Now(),
                       [&network = _network, connection] { network.CloseForServer(connection); });
      EndForClient(connection);
    }

   private:
    void EndForClient(int connection) {
      _network.Send(ToClient, connection,
                    [&network = _network, connection] { network.CloseForClient(connection); });
    }

    MemoryNetwork& _network;
  };

  struct Connection {
    std::shared_ptr<const MemoryNetwork::Line> Line;
    ITcpListener* Client;  // null: the client is destroyed
    // Each side learns by itself that the connection has ended.
    bool IsOpenForClient = false, IsOpenForServer = false;
    bool HasEndedForClient = false;
    bool IsClosing = false;      // the server has closed it, and hears nothing more
    bool IsBroken = false;       // nothing gets through any more
    std::size_t Unsent = 0;      // bytes on their way to the client
    DateTime LastArrivals[2]{};  // by receiver
  };

  DateTime Now() const { return Clock == nullptr ? DateTime() : Clock->Now(); }

  void Deliver(Receiver receiver, DateTime time, Arrival arrive) {
    const std::lock_guard lock(_lock);
    _messages.emplace(time, std::pair(receiver, std::move(arrive)));
  }
  // Keeps the order of what is sent to the same receiver.
  void Send(Receiver receiver, int number, Arrival arrive) {
    const std::lock_guard lock(_lock);
    Connection& connection = _connections[number];
    const auto& delay = connection.Line->Delay;
    DateTime& last = connection.LastArrivals[receiver];
    last = std::max(last, Now() + (delay ? delay() : TimeSpan()));
    Deliver(receiver, last, [&connection, arrive = std::move(arrive)] {
      if (!connection.IsBroken) arrive();
    });
  }

  void Connect(int number) {
    if (_server == nullptr) return Send(ToClient, number, [this, number] { LoseForClient(number); });
    Connection& connection = _connections[number];
    connection.IsOpenForServer = true;
    Send(ToClient, number, [&connection] {
      if (connection.HasEndedForClient) return;
      connection.IsOpenForClient = true;
      if (connection.Client != nullptr) connection.Client->OnConnected();
    });
    _server->OnConnected(number);
  }
  void LoseForClient(int number) {
    const Connection& connection = _connections[number];
    if (connection.HasEndedForClient || connection.Client == nullptr) return;
    connection.Client->OnSocketError(connection.IsOpenForClient ? "ConnectionReset" : "ConnectionRefused");
    CloseForClient(number);
  }
  void CloseForClient(int number) {
    Connection& connection = _connections[number];
    connection.HasEndedForClient = true;
    if (std::exchange(connection.IsOpenForClient, false) && connection.Client != nullptr)
      connection.Client->OnDisconnected();
  }
  void CloseForServer(int number) {
    if (std::exchange(_connections[number].IsOpenForServer, false)) _server->OnDisconnected(number);
  }

  std::recursive_mutex _lock;  // matches send to their players from several threads
  std::multimap<DateTime, std::pair<Receiver, Arrival>> _messages;  // by arrival time
  std::vector<Arrival> _waiting;                                    // for the server's pause to end
  std::map<int, Connection> _connections;
  ITcpServerListener* _server = nullptr;
  int _lastConnection = 0;
};

}  // namespace kelpo
