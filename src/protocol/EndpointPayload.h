#pragma once

#include <string>

namespace kelpo {

// The address of a server.
struct EndpointPayload {
  std::string Ip;
  int Port = 0;

  std::string ToText() const { return "[EP " + Ip + ":" + std::to_string(Port) + "]"; }
};

}  // namespace kelpo
