#pragma once

#include <chrono>
#include <cstddef>
#include <map>
#include <random>
#include <string>
#include <vector>

namespace kelpo {

// The connections to the web server, and who may have one. One network can't take all places, and if there
// are none left, the slowest client loses its place to a new one. So nobody can keep the others out.
class WebClients {
 public:
  static constexpr std::size_t MaxConnections = 5000;

  bool MayConnect(const std::string& network) const;
  void Add(int socket, const std::string& network);
  void Remove(int socket, const std::string& network);  // the connection has ended

 private:
  struct Client {
    int Socket;
    std::chrono::steady_clock::time_point Since;
  };

  void CloseSlowest();

  std::map<std::string, int> _counts;  // by network
  std::vector<Client> _clients;        // without those that have lost their place, but haven't ended yet
  std::minstd_rand _random;
};

}  // namespace kelpo
