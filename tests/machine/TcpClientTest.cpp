#include <gtest/gtest.h>

#include <condition_variable>
#include <mutex>

#include "machine/TcpClient.h"
#include "machine/fixtures/BytesOf.h"
#include "machine/fixtures/LocalServer.h"

namespace kelpo {
namespace {

// Records its events: "+" connected, "-" disconnected, "!name" an error, and the text received.
class ClientListener final : public ITcpListener {
 public:
  void OnConnected() override { Hear("+"); }
  void OnDisconnected() override { Hear("-"); }
  void OnReceived(std::span<const std::byte> bytes) override {
    Hear({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
  }
  void OnSocketError(const std::string& name) override { Hear("!" + name); }

  // Returns the record once it has the expected length.
  std::string Heard(std::size_t length) {
    std::unique_lock lock(_lock);
    _changed.wait_for(lock, std::chrono::seconds(10), [&] { return _heard.size() >= length; });
    return _heard;
  }

  std::function<void()> BeforeEach = [] {};

 private:
  void Hear(const std::string& what) {
    BeforeEach();
    const std::lock_guard lock(_lock);
    _heard += what;
    _changed.notify_all();
  }

  std::mutex _lock;
  std::condition_variable _changed;
  std::string _heard;
};

void Echo(asio::ip::tcp::socket& socket) {
  std::error_code error;
  char bytes[100];
  while (const std::size_t size = socket.read_some(asio::buffer(bytes), error)) {
    asio::write(socket, asio::buffer(bytes, size), error);
  }
}

TEST(TcpClient, SendsAndReceivesInOrder) {
  LocalServer server(Echo);
  ClientListener listener;
  TcpClient client("127.0.0.1", server.Port(), listener);
  client.Send(BytesOf("lost"));
  client.Connect();
  EXPECT_EQ(listener.Heard(1), "+");
  EXPECT_TRUE(client.IsConnected());

  for (const char* text : {"one ", "two ", "three"}) client.Send(BytesOf(text));
  EXPECT_EQ(listener.Heard(14), "+one two three");
  client.Disconnect();
  EXPECT_EQ(listener.Heard(15), "+one two three-");
  EXPECT_FALSE(client.IsConnected());
}

TEST(TcpClient, ReportsDisconnection) {
  LocalServer server([](asio::ip::tcp::socket& socket) { asio::write(socket, asio::buffer("bye", 3)); });
  ClientListener listener;
  TcpClient client("127.0.0.1", server.Port(), listener);
  client.Connect();
  EXPECT_EQ(listener.Heard(5), "+bye-");
}

TEST(TcpClient, ReportsErrorsByName) {
  int port = 0;
  {
    LocalServer gone([](asio::ip::tcp::socket&) {}, 0);
    port = gone.Port();
  }
  ClientListener listener;
  TcpClient client("127.0.0.1", port, listener);
  client.Connect();
  EXPECT_EQ(listener.Heard(18), "!ConnectionRefused");

  EXPECT_THROW(TcpClient("localhost", 80, listener), std::invalid_argument);
  EXPECT_THROW(TcpClient("127.0.0.1", 0, listener), std::invalid_argument);
}

TEST(TcpClient, MayBeDestroyedInItsCallback) {
  LocalServer server(Echo);
  ClientListener listener;
  auto client = std::make_unique<TcpClient>("127.0.0.1", server.Port(), listener);
  listener.BeforeEach = [&client] { client = nullptr; };
  client->Connect();
  EXPECT_EQ(listener.Heard(1), "+");
}

}  // namespace
}  // namespace kelpo
