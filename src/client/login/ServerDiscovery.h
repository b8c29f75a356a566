#pragma once

#include <memory>
#include <string>

#include "definitions/ServerDiscoveryMessages.h"
#include "machine/Http.h"
#include "machine/Loading.h"

namespace kelpo {

// Asks which game servers there are.
class ServerDiscovery {
 public:
  ServerDiscovery(std::string serverUrl, IHttpClient& http) : _serverUrl(std::move(serverUrl)), _http(http) {}

  // Result() throws if there was no answer or it can't be read.
  std::shared_ptr<Loading<ServerDiscoveryResponse>> Request(const ClientInfo& info);

 private:
  const std::string _serverUrl;
  IHttpClient& _http;
};

}  // namespace kelpo
