#include "machine/IpAddress.h"

#include <asio/ip/network_v6.hpp>

namespace kelpo {

asio::ip::address Unmapped(const asio::ip::address& address) {
  if (!address.is_v6() || !address.to_v6().is_v4_mapped()) return address;
  return make_address_v4(asio::ip::v4_mapped, address.to_v6());
}

std::string NetworkOf(const asio::ip::address& client) {
  const asio::ip::address address = Unmapped(client);
  return address.is_v4() ? address.to_string() : make_network_v6(address.to_v6(), 64).canonical().to_string();
}

}  // namespace kelpo
