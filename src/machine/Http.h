#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace kelpo {

struct HttpRequest {
  std::string Url;
  std::string Method = "GET";
  std::vector<std::pair<std::string, std::string>> Headers = {};
  std::string Body = {};
  int TimeOut = 30;                // seconds without any data after which the request fails
  std::size_t MaxSize = 1U << 30;  // of the answer, in bytes; a longer one is an error
};

// A request that has been sent. Destroying it cancels the request.
class HttpExchange {
 public:
  virtual ~HttpExchange() = default;

  // Also does the network's work for all requests of the client: call it once a frame until it's true.
  virtual bool IsDone() = 0;

  float Progress = 0;   // 0 to 1; stays 0 until the end if the server doesn't tell the size
  int Status = 0;       // of HTTP; 0 if the connection failed or broke off
  std::string Address;  // of the server, in numbers; that of the last one after a redirect
  std::string Body;
  std::string Error;  // empty when all went well
  bool IsNetworkError() const { return !Error.empty() && Status == 0; }
  bool IsHttpError() const { return Status >= 400; }
};

class IHttpClient {
 public:
  virtual ~IHttpClient() = default;

  // Doesn't block. Throws if the address or a header has control characters.
  virtual std::shared_ptr<HttpExchange> Send(const HttpRequest& request) = 0;
};

// Connects directly and ignores http_proxy: players need a direct connection to the game server anyway, and a
// proxy often can't reach a server on the same machine or in the same network. Not thread-safe.
class HttpClient final : public IHttpClient {
 public:
  HttpClient();
  std::shared_ptr<HttpExchange> Send(const HttpRequest& request) override;

 private:
  class Exchange;
  class Connections;
  std::shared_ptr<Connections> _connections;
};

}  // namespace kelpo
