#include <gmock/gmock.h>
#include <sys/resource.h>
#include <sys/socket.h>

#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/read.hpp>
#include <asio/write.hpp>
#include <thread>

#include "definitions/ServerDiscoveryMessages.h"
#include "machine/Files.h"
#include "machine/Http.h"
#include "machine/fixtures/TempFolder.h"
#include "protocol/Json.h"
#include "server/WebHost.h"

namespace kelpo {
namespace {

TEST(WebHost, AnswersDiscoveryRequestsAndServesResources) {
  const TempFolder folder;
  WriteFile(folder.Path() / "resources/master/data.zip", std::string_view("a catalogue"));
  WriteFile(folder.Path() / "players.db", std::string_view("a secret"));
  const WebHost host("127.0.0.1", 0, 4711, folder.Path() / "resources");
  HttpClient client;
  const auto ask = [&](const std::string& path, const std::string& body = "") {
    const auto exchange = client.Send({.Url = "http://127.0.0.1:" + std::to_string(host.Port()) + path,
                                       .Method = body.empty() ? "GET" : "POST",
                                       .Body = body});
    while (!exchange->IsDone()) std::this_thread::yield();
    return exchange;
  };

  const auto answer = FromJson<ServerDiscoveryResponse>(ask("/server", ToJson(ClientInfo()))->Body);
  ASSERT_EQ(answer.Hosts.size(), 1u);
  EXPECT_EQ(answer.Hosts[0].Ip, "");  // clients use the address that they have asked
  EXPECT_EQ(answer.Hosts[0].Port, 4711);
  EXPECT_EQ(ask("/server", "no json")->Status, 400);
  EXPECT_EQ(ask("/resources/master/data.zip")->Body, "a catalogue");
  for (const std::string& absent :
       {std::string("/resources/../players.db"), std::string("/resources/%2e%2e/players.db"),
        std::string("/players.db"), std::string("/resources/master"), "/resources/" + std::string(300, 'a')})
    EXPECT_EQ(ask(absent)->Status, 404) << absent;

  rlimit files{};
  getrlimit(RLIMIT_NOFILE, &files);
  const rlimit few{3, files.rlim_max};  // these are in use
  setrlimit(RLIMIT_NOFILE, &few);
  EXPECT_EQ(ask("/resources/master/data.zip")->Status, 503);
  setrlimit(RLIMIT_NOFILE, &files);
}

// While it exists, the test may open as many files and connections as the system allows.
class ManyFiles {
 public:
  ManyFiles() {
    getrlimit(RLIMIT_NOFILE, &_before);
    const rlimit many{_before.rlim_max, _before.rlim_max};
    setrlimit(RLIMIT_NOFILE, &many);
  }
  ~ManyFiles() { setrlimit(RLIMIT_NOFILE, &_before); }

  bool AreAtLeast(rlim_t count) const { return _before.rlim_max >= count; }

 private:
  rlimit _before{};
};

TEST(WebHost, LimitsTheConnectionsOfAClient) {
  const ManyFiles files;
  const WebHost host("127.0.0.1", 0, 4711, "");
  asio::io_context context;
  const auto connect = [&] {
    asio::ip::tcp::socket client(context);
    client.connect({asio::ip::address_v4::loopback(), static_cast<unsigned short>(host.Port())});
    return client;
  };
  const auto isServed = [](auto&& client) {
    std::error_code error;
    asio::write(client, asio::buffer("GET / HTTP/1.1\r\nHost: a\r\n\r\n", 27), error);
    char answer = 0;
    return asio::read(client, asio::buffer(&answer, 1), error) == 1;
  };
  {
    // Only the last two send a request. More would take so long on a slow machine that the first clients
    // lose their connections, as they are idle.
    std::vector<asio::ip::tcp::socket> clients;
    for (int i = 0; i < 1000; ++i) clients.push_back(connect());
    EXPECT_TRUE(isServed(clients.back()));
    EXPECT_FALSE(isServed(connect()));
  }
  while (!isServed(connect())) std::this_thread::yield();  // soon after the others have gone
}

TEST(WebHost, GivesThePlaceOfASlowClientToANewOne) {
  const TempFolder folder;
  WriteFile(folder.Path() / "file", std::string(30'000'000, 'a'));
  const ManyFiles files;
  if (!files.AreAtLeast(10'500)) GTEST_SKIP() << "This machine allows too few open files (ulimit -Hn).";
  const WebHost host("127.0.0.1", 0, 4711, folder.Path());

  asio::io_context context;
  const auto call = [&](unsigned address, std::string_view request) {
    asio::ip::tcp::socket client(context, {asio::ip::address_v4(0x7f000001 + address), 0});  // 127.0.0.1 ...
    client.connect({asio::ip::address_v4::loopback(), static_cast<unsigned short>(host.Port())});
    asio::write(client, asio::buffer(request));
    return client;
  };
  std::string received(100'000, ' ');
  asio::ip::tcp::socket download = call(0, "GET /resources/file HTTP/1.1\r\nHost: a\r\n\r\n");
  asio::read(download, asio::buffer(received));
  std::vector<asio::ip::tcp::socket> slow;
  for (unsigned i = 0; i < 5200; ++i) slow.push_back(call(1 + i / 200, "GET /reso"));

  asio::ip::tcp::socket newcomer = call(0, "GET / HTTP/1.1\r\nHost: a\r\n\r\n");
  asio::read(newcomer, asio::buffer(received, 12));
  EXPECT_EQ(received.substr(0, 12), "HTTP/1.1 404");
  for (int i = 0; i < 299; ++i) asio::read(download, asio::buffer(received));
}

TEST(WebHost, LimitsTheSizeOfRequests) {
  const TempFolder folder;
  WriteFile(folder.Path() / "file", std::string(1000, 'a'));
  const WebHost host("127.0.0.1", 0, 4711, folder.Path());
  HttpClient client;
  const auto ask = [&](const std::string& path, const std::string& header, const std::string& body = "") {
    const auto exchange = client.Send({.Url = "http://127.0.0.1:" + std::to_string(host.Port()) + path,
                                       .Method = body.empty() ? "GET" : "POST",
                                       .Headers = {{"Range", header}},
                                       .Body = body});
    while (!exchange->IsDone()) std::this_thread::yield();
    return exchange;
  };
  EXPECT_EQ(ask("/resources/file", "bytes=0-,0-,0-")->Body.size(), 1000u);
  EXPECT_NE(ask("/resources/file", std::string(60'000, 'a'))->Status, 200);
  EXPECT_NE(ask("/server", "", ToJson(ClientInfo()) + std::string(1'000'000, ' '))->Status, 200);
}

TEST(WebHost, StopsEvenIfItsSocketIsBroken) {
  const WebHost host("127.0.0.1", 0, 4711, "");
  for (int file = 3; file < 1000; ++file) {
    int isListening = 0;
    socklen_t size = sizeof isListening;
    getsockopt(file, SOL_SOCKET, SO_ACCEPTCONN, &isListening, &size);
    if (isListening != 0) shutdown(file, SHUT_RDWR);
  }
}

}  // namespace
}  // namespace kelpo
