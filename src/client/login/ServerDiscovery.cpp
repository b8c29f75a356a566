#include "client/login/ServerDiscovery.h"

#include <fmt/format.h>

#include <stdexcept>

#include "foundation/LogManager.h"
#include "protocol/Json.h"
#include "protocol/PrettyPrint.h"

namespace kelpo {
namespace {

ILogger& Log() { return LogOf<ServerDiscovery>(); }

class Answer final : public Loading<ServerDiscoveryResponse> {
 public:
  Answer(std::string url, std::shared_ptr<HttpExchange> exchange)
      : _url(std::move(url)), _exchange(std::move(exchange)) {}

  bool IsDone() override { return _exchange->IsDone(); }
  float Progress() const override { return _exchange->Progress; }
  ServerDiscoveryResponse Result() override {
    Trace(Log(), fmt::format("request to {} finish {}, {}, {}", _url, IsDone(), _exchange->IsNetworkError(),
                             _exchange->IsHttpError()));
    if (!_exchange->Error.empty()) {
      Error(Log(), "Network error: " + _exchange->Error);
      throw std::runtime_error(_exchange->Error);
    }
    try {
      auto response = FromJson<ServerDiscoveryResponse>(_exchange->Body);
      for (ConfigHost& host : response.Hosts) {
        if (host.Ip.empty()) host.Ip = _exchange->Address;
      }
      Trace(Log(), "Got server discovery response. " + PrettyPrint(response));
      return response;
    } catch (const std::exception& error) {
      Error(Log(), fmt::format("request to {} error {}", _url, error.what()));
      throw;
    }
  }

 private:
  std::string _url;
  std::shared_ptr<HttpExchange> _exchange;
};

}  // namespace

std::shared_ptr<Loading<ServerDiscoveryResponse>> ServerDiscovery::Request(const ClientInfo& info) {
  Trace(Log(), fmt::format("requesting to {}... Info:\n{}", _serverUrl, PrettyPrint(info)));
  return std::make_shared<Answer>(_serverUrl, _http.Send({.Url = _serverUrl,
                                                          .Method = "POST",
                                                          .Headers = {{"Content-Type", "application/json"}},
                                                          .Body = ToJson(info),
                                                          .TimeOut = 10}));
}

}  // namespace kelpo
