#include <gmock/gmock.h>

#include <mutex>
#include <thread>

#include "machine/TcpServer.h"
#include "machine/fixtures/BytesOf.h"
#include "machine/fixtures/MemoryNetwork.h"

namespace kelpo {
namespace {

// Records the events of one side: "+" connected, "-" disconnected, "!name" an error, and the text received.
class EventRecord {
 public:
  void Write(const std::string& what) {
    const std::lock_guard lock(_lock);
    _text += what;
  }
  void Write(std::span<const std::byte> bytes) {
    Write(std::string(reinterpret_cast<const char*>(bytes.data()), bytes.size()));
  }
  std::string Text() const {
    const std::lock_guard lock(_lock);
    return _text;
  }

 private:
  mutable std::mutex _lock;
  std::string _text;
};

struct Client final : ITcpListener {
  void OnConnected() override { Heard.Write("+"); }
  void OnDisconnected() override { Heard.Write("-"); }
  void OnReceived(std::span<const std::byte> bytes) override {
    const std::lock_guard lock(Busy);
    Heard.Write(bytes);
  }
  void OnSocketError(const std::string& name) override { Heard.Write("!" + name); }
  EventRecord Heard;
  std::mutex Busy;
};

struct Listener : ITcpServerListener {
  void OnConnected(int connection) override { Heard[Last = connection].Write("+"); }
  void OnDisconnected(int connection) override { Heard[connection].Write("-"); }
  void OnReceived(int connection, std::span<const std::byte> bytes) override {
    Heard[connection].Write(bytes);
  }
  std::map<int, EventRecord> Heard;
  int Last = 0;
};

MakeTcpClient RealClient = &TcpClient::Make;
MakeTcpServer RealServer = &TcpServer::Make;

// Runs with the real network and with MemoryNetwork, which other tests use: both must behave alike.
class AnyNetworkTest : public testing::TestWithParam<bool> {
 protected:
  std::unique_ptr<ITcpClient> Connect(Client& client) {
    auto end = _makeClient("127.0.0.1", _server->Port(), client);
    end->Connect();
    for (const int last = _listener.Last; _listener.Last == last;) _server->Run(10ms);
    return end;
  }
  std::string Heard(const EventRecord& record, const std::string& expected) {
    for (int i = 0; i < 1000 && record.Text() != expected; ++i) _server->Run(10ms);
    return record.Text();
  }

  const bool _isReal = GetParam();
  MemoryNetwork _memory;
  MakeTcpClient& _makeClient = _isReal ? RealClient : _memory.MakeClient;
  Listener _listener;
  std::unique_ptr<ITcpServer> _server =
      (_isReal ? RealServer : _memory.MakeServer)("127.0.0.1", 0, _listener);
};

TEST_P(AnyNetworkTest, ConnectsClientsAndServer) {
  Client ada, bob;
  const auto fromAda = Connect(ada);
  EXPECT_EQ(Heard(ada.Heard, "+"), "+");
  const int toAda = _listener.Last;
  const auto fromBob = Connect(bob);
  EXPECT_EQ(Heard(bob.Heard, "+"), "+");
  const int toBob = _listener.Last;

  fromAda->Send(BytesOf("one "));
  fromAda->Send(BytesOf("two"));
  EXPECT_EQ(Heard(_listener.Heard[toAda], "+one two"), "+one two");
  _server->Send(toBob, BytesOf("three"));
  EXPECT_EQ(Heard(bob.Heard, "+three"), "+three");

  fromAda->Disconnect();
  EXPECT_EQ(Heard(_listener.Heard[toAda], "+one two-"), "+one two-");
  EXPECT_EQ(Heard(ada.Heard, "+-"), "+-");
  _server->Send(toAda, BytesOf("lost"));
  _server->Disconnect(toBob);
  EXPECT_EQ(Heard(bob.Heard, "+three-"), "+three-");
  EXPECT_EQ(Heard(_listener.Heard[toBob], "+-"), "+-");
  EXPECT_FALSE(fromBob->IsConnected());
}

TEST_P(AnyNetworkTest, RefusesConnectionsWithoutAServer) {
  Client ada;
  const auto client = _makeClient("127.0.0.1", _server->Port(), ada);
  _server = nullptr;
  client->Connect();
  for (int i = 0; i < 1000 && ada.Heard.Text().empty(); ++i) {
    _memory.Run();
    std::this_thread::sleep_for(1ms);
  }
  EXPECT_EQ(ada.Heard.Text(), "!ConnectionRefused");
}

TEST_P(AnyNetworkTest, WorksInTheBackground) {
  const auto here = std::this_thread::get_id();
  std::thread::id worker;
  bool isDone = false;
  _server->DoInBackground([&] { worker = std::this_thread::get_id(); },
                          [&] { isDone = std::this_thread::get_id() == here; });
  _server->Run(24h);  // returns when the work is done
  EXPECT_TRUE(isDone);
  EXPECT_EQ(worker != here, _isReal);
}

INSTANTIATE_TEST_SUITE_P(, AnyNetworkTest, testing::Bool(),
                         [](const auto& network) { return network.param ? "Tcp" : "Memory"; });

TEST(TcpServer, CountsUnsentBytes) {
  Listener listener;
  TcpServer server("127.0.0.1", 0, listener);
  Client client;
  const auto lazy = RealClient("127.0.0.1", server.Port(), client);
  const std::lock_guard busy(client.Busy);
  lazy->Connect();
  while (listener.Last == 0) server.Run(10ms);
  server.Send(listener.Last, std::vector<std::byte>(16 << 20));
  server.Run(10ms);
  EXPECT_GT(server.Unsent(listener.Last), std::size_t{1} << 20);
}

// A server that has much to read must still send messages to other clients at once.
TEST(TcpServer, SendsImmediately) {
  Listener listener;
  TcpServer server("127.0.0.1", 0, listener);
  Client client;
  const auto connected = RealClient("127.0.0.1", server.Port(), client);
  connected->Connect();
  while (listener.Last == 0) server.Run(10ms);
  for (const char* word : {"one ", "two ", "three"}) server.Send(listener.Last, BytesOf(word));
  for (int i = 0; i < 1000 && client.Heard.Text() != "+one two three"; ++i) std::this_thread::sleep_for(1ms);
  EXPECT_EQ(client.Heard.Text(), "+one two three");
}

TEST(TcpServer, SendsMessagesBeforeDisconnecting) {
  struct : Listener {
    void OnReceived(int connection, std::span<const std::byte>) override {
      Server->Send(connection, BytesOf("You are too old."));
      Server->Disconnect(connection);
    }
    ITcpServer* Server = nullptr;
  } listener;
  TcpServer server("127.0.0.1", 0, listener);
  listener.Server = &server;
  Client client;
  const auto connected = RealClient("127.0.0.1", server.Port(), client);
  connected->Connect();
  while (client.Heard.Text().empty()) server.Run(10ms);
  connected->Send(BytesOf("Hello"));
  for (int i = 0; i < 1000 && !client.Heard.Text().ends_with('-'); ++i) server.Run(10ms);
  EXPECT_EQ(client.Heard.Text(), "+You are too old.-");
}

TEST(TcpServer, RejectsUnusableAddresses) {
  Listener listener;
  const TcpServer first("127.0.0.1", 0, listener);
  EXPECT_THROW(TcpServer("127.0.0.1", first.Port(), listener), std::runtime_error);
  EXPECT_THROW(TcpServer("localhost", 0, listener), std::runtime_error);
}

}  // namespace
}  // namespace kelpo
