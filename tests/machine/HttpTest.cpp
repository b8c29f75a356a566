#include <fmt/format.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "machine/Http.h"
#include "machine/fixtures/LocalServer.h"

namespace kelpo {
namespace {

using testing::HasSubstr;

// Answers each request with the same text and records the requests.
class HttpTest : public testing::Test {
 protected:
  std::shared_ptr<HttpExchange> Ask(const std::string& answer, HttpRequest request = {}) {
    LocalServer server([&](asio::ip::tcp::socket& socket) {
      std::error_code ignored;
      asio::read_until(socket, asio::dynamic_buffer(Asked), "\r\n\r\n", ignored);
      asio::write(socket, asio::buffer(answer), ignored);
    });
    request.Url = fmt::format("http://127.0.0.1:{}/data.zip", server.Port());
    const auto exchange = Client.Send(request);
    while (!exchange->IsDone()) std::this_thread::yield();
    return exchange;
  }

  HttpClient Client;
  std::string Asked;
};

TEST_F(HttpTest, SendsHeaders) {
  const auto answer = Ask("HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\nhello",
                          {.Url = "", .Headers = {{"locale", "german"}}});
  EXPECT_THAT(Asked, HasSubstr("GET /data.zip HTTP/1.1"));
  EXPECT_THAT(Asked, HasSubstr("locale: german"));
  EXPECT_EQ(answer->Body, "hello");
  EXPECT_EQ(answer->Status, 200);
  EXPECT_EQ(answer->Address, "127.0.0.1");
  EXPECT_EQ(answer->Progress, 1);
  EXPECT_EQ(answer->Error, "");
}

TEST_F(HttpTest, IgnoresProxies) {
  LocalServer server([&](asio::ip::tcp::socket& socket) {
    std::error_code ignored;
    asio::read_until(socket, asio::dynamic_buffer(Asked), "\r\n\r\n", ignored);
    asio::write(socket, asio::buffer(std::string("HTTP/1.1 204 No Content\r\n\r\n")), ignored);
  });
  const std::string address = fmt::format("http://127.0.0.1:{}", server.Port());
  setenv("http_proxy", address.c_str(), true);
  const auto answer = Client.Send({.Url = address + "/data.zip"});
  while (!answer->IsDone()) std::this_thread::yield();
  unsetenv("http_proxy");
  EXPECT_THAT(Asked, HasSubstr("GET /data.zip"));  // a proxy would get the whole address
}

TEST_F(HttpTest, PostsABody) {
  Ask("HTTP/1.1 204 No Content\r\n\r\n", {.Url = "",
                                          .Method = "POST",
                                          .Headers = {{"Content-Type", "application/json"}},
                                          .Body = R"({"a": 1})"});
  EXPECT_THAT(Asked, HasSubstr("POST /data.zip"));
  EXPECT_THAT(Asked, HasSubstr("Content-Length: 8"));
  EXPECT_THAT(Asked, HasSubstr("Content-Type: application/json"));
}

// Web servers often redirect http to https.
TEST_F(HttpTest, PostsTheBodyAgainAfterARedirect) {
  int requests = 0;
  LocalServer server(
      [&](asio::ip::tcp::socket& socket) {
        const char* answer = ++requests == 1 ? "HTTP/1.1 301 Moved Permanently\r\nLocation: /new\r\n"
                                               "Content-Length: 0\r\nConnection: close\r\n\r\n"
                                             : "HTTP/1.1 204 No Content\r\n\r\n";
        std::error_code ignored;
        Asked.clear();
        asio::read_until(socket, asio::dynamic_buffer(Asked), R"({"a": 1})", ignored);
        asio::write(socket, asio::buffer(std::string(answer)), ignored);
      },
      2);
  const auto answer = Client.Send({.Url = fmt::format("http://127.0.0.1:{}/old", server.Port()),
                                   .Method = "POST",
                                   .Body = R"({"a": 1})"});
  while (!answer->IsDone()) std::this_thread::yield();
  EXPECT_THAT(Asked, HasSubstr("POST /new"));
  EXPECT_EQ(answer->Status, 204);
}

TEST_F(HttpTest, DistinguishesNetworkAndHttpErrors) {
  const auto missing = Ask("HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\n\r\n");
  EXPECT_TRUE(missing->IsHttpError());
  EXPECT_FALSE(missing->IsNetworkError());
  EXPECT_THAT(missing->Error, HasSubstr("404"));

  const auto cut = Ask("HTTP/1.1 200 OK\r\nContent-Length: 50\r\n\r\nhello");
  EXPECT_TRUE(cut->IsNetworkError());
  EXPECT_FALSE(cut->IsHttpError());
}

TEST_F(HttpTest, TimesOutWithoutData) {
  // The system accepts the connection, and nobody answers.
  asio::io_context context;
  const asio::ip::tcp::acceptor silent(context, {asio::ip::address_v4::loopback(), 0});
  const auto exchange =
      Client.Send({.Url = fmt::format("http://127.0.0.1:{}/", silent.local_endpoint().port()), .TimeOut = 1});
  while (!exchange->IsDone()) std::this_thread::sleep_for(std::chrono::milliseconds(10));
  EXPECT_TRUE(exchange->IsNetworkError());
}

TEST_F(HttpTest, RejectsInvalidRequests) {
  EXPECT_THROW(Client.Send({.Url = "http://127.0.0.1/", .Headers = {{"locale", "a\r\nCookie: b"}}}),
               std::invalid_argument);
  const auto file = Client.Send({.Url = "file:///etc/hostname"});
  while (!file->IsDone()) std::this_thread::yield();
  EXPECT_TRUE(file->IsNetworkError());
  EXPECT_EQ(file->Body, "");
}

}  // namespace
}  // namespace kelpo
