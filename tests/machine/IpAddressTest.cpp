#include <gtest/gtest.h>

#include "machine/IpAddress.h"

namespace kelpo {
namespace {

TEST(IpAddress, NamesTheNetworkOfAClient) {
  const std::pair<const char*, const char*> cases[] = {{"203.0.113.7", "203.0.113.7"},
                                                       {"::ffff:203.0.113.7", "203.0.113.7"},
                                                       {"2001:db8:1:2:3:4:5:6", "2001:db8:1:2::/64"}};
  for (const auto& [client, network] : cases) EXPECT_EQ(NetworkOf(asio::ip::make_address(client)), network);
}

}  // namespace
}  // namespace kelpo
