#include <gmock/gmock.h>

#include "definitions/Configuration.h"
#include "definitions/ConfigurationOfServer.h"
#include "protocol/Json.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

ClientConfig ThreeHosts() {
  return FromJson<ClientConfig>(R"({
    "ServerFps": 30,
    "DefaultHost": {"Name": "default", "Ip": "10.0.0.9", "Port": 1},
    "Hosts": [{"Name": "a"}, {"Name": "b"}, {"Name": "c", "Ip": "10.0.0.3", "Port": 6000}]
  })");
}

TEST(ClientConfig, SelectsAHostByIndex) {
  ClientConfig config = ThreeHosts();
  EXPECT_EQ(config.SelectedHost()->Name, "default");

  config.SelectHost(2);
  EXPECT_EQ(config.SelectedHost()->ToEndpoint().ToText(), "[EP 10.0.0.3:6000]");

  config.SelectHost(-5);
  EXPECT_EQ(config.SelectedHost()->Name, "default");

  config.SelectHost(1);
  TestLog log;
  config.SelectHost(3);
  EXPECT_EQ(config.SelectedHost()->Name, "default");
  EXPECT_THAT(log.Lines(), ElementsAre(HasSubstr("Only 3 hosts configured. You call 3")));
}

TEST(ClientConfig, TreatsAMissingListAsEmpty) {
  ClientConfig config;
  config.SelectHost(0);
  EXPECT_FALSE(config.SelectedHost().has_value());
}

TEST(ConfigHost, IsComparedByNameAddressAndPort) {
  const ConfigHost host{"a", "10.0.0.1", 1, "x", "1"};
  const ConfigHost elsewhere{"a", "10.0.0.1", 1, "y", "2"};
  EXPECT_EQ(host, elsewhere);
  EXPECT_EQ(host.GetHashCode(), elsewhere.GetHashCode());
  EXPECT_FALSE(host == (ConfigHost{"a", "10.0.0.1", 2, "x", "1"}));
  EXPECT_EQ(host.ToText(), "Host[a]: 10.0.0.1:1 ResourceDir: x ForceClearCacheVersion: 1");
}

TEST(BaseConfig, KeepsTheFirstFrameLength) {
  ClientConfig config = ThreeHosts();
  EXPECT_EQ(config.FpsDelta(), 33);
  config.ServerFps = 20;
  EXPECT_EQ(config.FpsDelta(), 33);
}

struct GlobalConfigurationTest : testing::Test {
  ~GlobalConfigurationTest() override {
    GlobalConfiguration::SetClient(std::nullopt);
    GlobalConfiguration::SetServer(std::nullopt);
  }
};

TEST_F(GlobalConfigurationTest, SharedPrefersTheServersConfiguration) {
  EXPECT_THROW(GlobalConfiguration::Shared(), std::bad_optional_access);

  GlobalConfiguration::SetClient(ThreeHosts());
  EXPECT_EQ(&GlobalConfiguration::Shared(), &GlobalConfiguration::Client());

  GlobalConfiguration::SetServer(ServerConfig{});
  EXPECT_EQ(&GlobalConfiguration::Shared(), &GlobalConfiguration::Server());
  EXPECT_EQ(GlobalConfiguration::Shared().FpsDelta(), 100);
}

TEST_F(GlobalConfigurationTest, ReplacesInvalidFrameRates) {
  for (const int fps : {0, -1, 1001}) {
    ClientConfig config;
    config.ServerFps = fps;
    GlobalConfiguration::SetClient(config);
    EXPECT_EQ(GlobalConfiguration::Shared().FpsDelta(), 100) << fps;
  }
}

}  // namespace
}  // namespace kelpo
