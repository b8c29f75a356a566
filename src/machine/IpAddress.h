#pragma once

#include <asio/ip/address.hpp>
#include <string>

namespace kelpo {

// A server that listens on all addresses gets those of IPv4 clients in an IPv6 form. This returns them as
// plain IPv4 addresses, and all others unchanged.
asio::ip::address Unmapped(const asio::ip::address& address);

// What limits per address count by. For IPv6 that is only the network (/64), as clients can choose the rest.
std::string NetworkOf(const asio::ip::address& client);

}  // namespace kelpo
