#include "server/WebClients.h"

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>

#include <cstdint>
#include <limits>

namespace kelpo {
namespace {

// A game uses three connections while it loads, and a whole school can be behind one address.
constexpr int MaxConnectionsPerNetwork = 1000;

// How many bytes the client has confirmed: the system's tcpi_bytes_acked, which the C library's tcp_info
// lacks.
std::uint64_t DeliveredBytes(int socket) {
  constexpr std::size_t BytesAcked = 15;  // its place, in steps of 8 bytes
  std::uint64_t info[BytesAcked + 1] = {};
  socklen_t size = sizeof info;
  getsockopt(socket, IPPROTO_TCP, TCP_INFO, info, &size);
  return info[BytesAcked];
}

}  // namespace

bool WebClients::MayConnect(const std::string& network) const {
  const auto count = _counts.find(network);
  return count == _counts.end() || count->second < MaxConnectionsPerNetwork;
}

void WebClients::Add(int socket, const std::string& network) {
  ++_counts[network];
  if (_clients.size() == MaxConnections) CloseSlowest();
  _clients.push_back({socket, std::chrono::steady_clock::now()});
}

void WebClients::Remove(int socket, const std::string& network) {
  if (--_counts[network] == 0) _counts.erase(network);
  std::erase_if(_clients, [socket](const Client& client) { return client.Socket == socket; });
}

// Speed is what a client has received per second since it connected. So a player who downloads on a slow line
// stays, while clients lose their place that hold back their request or the answer. New ones get a head
// start, as their first request is still on its way. Looks only at some clients, chosen at random: asking the
// system about thousands would take too long for each new one.
void WebClients::CloseSlowest() {
  constexpr double HeadStart = 10'000;  // bytes
  constexpr int Looks = 50;
  const auto now = std::chrono::steady_clock::now();
  std::size_t slowest = 0;
  double lowestSpeed = std::numeric_limits<double>::infinity();
  for (int i = 0; i < Looks; ++i) {
    const std::size_t index = _random() % _clients.size();
    const std::chrono::duration<double> time = now - _clients[index].Since;
    const double speed =
        (HeadStart + static_cast<double>(DeliveredBytes(_clients[index].Socket))) / time.count();
    if (speed >= lowestSpeed) continue;
    lowestSpeed = speed;
    slowest = index;
  }
  shutdown(_clients[slowest].Socket, SHUT_RDWR);  // the web server then closes it
  _clients.erase(_clients.begin() + static_cast<std::ptrdiff_t>(slowest));
}

}  // namespace kelpo
