#include "client/login/ServerDiscovery.h"

#include <fmt/format.h>

#include <stdexcept>

#include "foundation/LogManager.h"
#include "protocol/Json.h"
#include "protocol/PrettyPrint.h"

namespace kelpo {
namespace {

class Answer final : public Loading<ServerDiscoveryResponse> {
 public:
  explicit Answer(std::shared_ptr<HttpExchange> exchange) : _exchange(std::move(exchange)) {}

  bool IsDone() override { return _exchange->IsDone(); }
  float Progress() const override { return _exchange->Progress; }
  ServerDiscoveryResponse Result() override {
    try {
      if (!_exchange->Error.empty()) throw std::runtime_error(_exchange->Error);
      auto response = FromJson<ServerDiscoveryResponse>(_exchange->Body);
      Trace(LogOf<ServerDiscovery>(), "Got server discovery response. " + PrettyPrint(response));
      return response;
    } catch (const std::exception& error) {
      Error(LogOf<ServerDiscovery>(), "No server discovery response.", error);
      throw;
    }
  }

 private:
  std::shared_ptr<HttpExchange> _exchange;
};

}  // namespace

std::shared_ptr<Loading<ServerDiscoveryResponse>> ServerDiscovery::Request(const ClientInfo& info) {
  Trace(LogOf<ServerDiscovery>(),
        fmt::format("requesting to {}... Info:\n{}", _serverUrl, PrettyPrint(info)));
  return std::make_shared<Answer>(_http.Send({.Url = _serverUrl,
                                              .Method = "POST",
                                              .Headers = {{"Content-Type", "application/json"}},
                                              .Body = ToJson(info),
                                              .TimeOut = 10}));
}

}  // namespace kelpo
