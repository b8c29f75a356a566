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
  int TimeOut = 30;                // it gives up when nothing has arrived for so many seconds
  std::size_t MaxSize = 1U << 30;  // of the answer; a longer one is an error
};

// A request on its way. Letting go of it ends it.
class HttpExchange {
 public:
  virtual ~HttpExchange() = default;

  // Takes everything a step further. Whoever waits for the answer asks in every frame.
  virtual bool IsDone() = 0;

  float Progress = 0;  // 0 to 1, as far as the server tells how much there is
  int Status = 0;      // of HTTP; 0 without a whole answer
  std::string Body;
  std::string Error;  // empty when all went well
  bool IsNetworkError() const { return !Error.empty() && Status == 0; }
  bool IsHttpError() const { return Status >= 400; }
};

class IHttpClient {
 public:
  virtual ~IHttpClient() = default;

  // Returns at once. A request that can't be sent as it stands is an error.
  virtual std::shared_ptr<HttpExchange> Send(const HttpRequest& request) = 0;
};

// For one thread.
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
