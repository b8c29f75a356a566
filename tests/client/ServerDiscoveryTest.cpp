#include <gmock/gmock.h>

#include "client/login/ServerDiscovery.h"
#include "protocol/Json.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

using testing::HasSubstr;

// Answers at once.
class TestHttp final : public IHttpClient {
 public:
  std::shared_ptr<HttpExchange> Send(const HttpRequest& request) override {
    struct Exchange final : HttpExchange {
      bool IsDone() override { return true; }
    };
    Asked = request;
    auto exchange = std::make_shared<Exchange>();
    exchange->Address = "203.0.113.7";
    exchange->Body = Body;
    exchange->Error = Error;
    return exchange;
  }

  HttpRequest Asked;
  std::string Body;
  std::string Error;
};

TEST(ServerDiscovery, ReadsTheAnswer) {
  const TestLog log;
  TestHttp http;
  http.Body = R"({"Motd": "hi", "Hosts": [{"Name": "Near", "Ip": "127.0.0.1", "Port": 7}, {"Port": 8}],
                  "ErrorCode": 5})";
  const auto answer = ServerDiscovery("http://somewhere/server", http)
                          .Request({.DeviceId = "secret", .Version = {.Version = "1.2"}, .Platform = 11});
  ASSERT_TRUE(answer->IsDone());
  const ServerDiscoveryResponse response = answer->Result();
  EXPECT_EQ(response.Hosts[0].ToEndpoint().ToText(), "[EP 127.0.0.1:7]");
  EXPECT_EQ(response.Hosts[1].ToEndpoint().ToText(), "[EP 203.0.113.7:8]");  // the machine that has answered
  EXPECT_EQ(static_cast<int>(response.ErrorCode), 5);
  EXPECT_FALSE(response.IsAutoConnect);
  EXPECT_EQ(http.Asked.Method, "POST");
  EXPECT_EQ(http.Asked.Body, R"({"DeviceId":"secret","Version":{"Version":"1.2","Build":null,"GitHash":null,)"
                             R"("SerializerHash":null,"Branch":null},"Platform":11})");
  for (const std::string& line : log.Lines()) EXPECT_THAT(line, testing::Not(HasSubstr("secret")));
}

TEST(ServerDiscovery, ReportsInvalidAnswers) {
  const TestLog log;
  TestHttp http;
  ServerDiscovery discovery("http://somewhere/server", http);
  http.Body = "<html>";
  EXPECT_THROW(discovery.Request({})->Result(), InvalidJson);
  http.Error = "HTTP 500";
  EXPECT_THROW(discovery.Request({})->Result(), std::runtime_error);
  EXPECT_THAT(log.Complaints(), testing::ElementsAre(HasSubstr("request to http://somewhere/server error"),
                                                     HasSubstr("Network error: HTTP 500")));
}

}  // namespace
}  // namespace kelpo
