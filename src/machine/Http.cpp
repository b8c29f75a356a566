#include "machine/Http.h"

#include <curl/curl.h>
#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>
#include <utility>

namespace kelpo {

namespace {

// A line break in a header would start another header.
void CheckText(const std::string& text) {
  const auto isControl = [](unsigned char letter) { return letter < ' ' || letter == 0x7f; };
  if (std::any_of(text.begin(), text.end(), isControl)) {
    throw std::invalid_argument("A request has control characters in its address or headers.");
  }
}

}  // namespace

// What all requests of a client share, so that one connection can serve many of them.
class HttpClient::Connections {
 public:
  Connections() : _multi((curl_global_init(CURL_GLOBAL_DEFAULT), curl_multi_init())) {}
  Connections(const Connections&) = delete;
  Connections& operator=(const Connections&) = delete;
  ~Connections() { curl_multi_cleanup(_multi); }

  void Add(CURL* request) { curl_multi_add_handle(_multi, request); }
  void Remove(CURL* request) { curl_multi_remove_handle(_multi, request); }
  void Step();

 private:
  CURLM* _multi;
};

class HttpClient::Exchange final : public HttpExchange {
 public:
  Exchange(std::shared_ptr<Connections> connections, const HttpRequest& request)
      : _connections(std::move(connections)),
        _body(request.Body),
        _maxSize(request.MaxSize),
        _curl(curl_easy_init()) {
    for (const auto& [name, value] : request.Headers) {
      _headers = curl_slist_append(_headers, fmt::format("{}: {}", name, value).c_str());
    }
    Set(CURLOPT_PRIVATE, this);
    Set(CURLOPT_URL, request.Url.c_str());
    Set(CURLOPT_PROTOCOLS_STR, "http,https");
    Set(CURLOPT_PROXY, "");  // none
    Set(CURLOPT_HTTPHEADER, _headers);
    Set(CURLOPT_FOLLOWLOCATION, 1L);
    Set(CURLOPT_MAXREDIRS, 5L);
    Set(CURLOPT_ACCEPT_ENCODING, "");
    Set(CURLOPT_NOSIGNAL, 1L);
    Set(CURLOPT_ERRORBUFFER, _error);
    Set(CURLOPT_CONNECTTIMEOUT, static_cast<long>(request.TimeOut));
    Set(CURLOPT_LOW_SPEED_LIMIT, 1L);
    Set(CURLOPT_LOW_SPEED_TIME, static_cast<long>(request.TimeOut));
    Set(CURLOPT_WRITEDATA, this);
    Set(CURLOPT_WRITEFUNCTION, &Exchange::AppendBody);
    if (request.Method != "GET") {
      Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(_body.size()));
      Set(CURLOPT_POSTFIELDS, _body.data());
      Set(CURLOPT_CUSTOMREQUEST, request.Method.c_str());
      Set(CURLOPT_POSTREDIR, long{CURL_REDIR_POST_301 | CURL_REDIR_POST_302});  // with the body
    }
    _connections->Add(_curl);
  }
  Exchange(const Exchange&) = delete;
  Exchange& operator=(const Exchange&) = delete;
  ~Exchange() override {
    _connections->Remove(_curl);
    curl_easy_cleanup(_curl);
    curl_slist_free_all(_headers);
  }

  bool IsDone() override {
    if (!_isDone) _connections->Step();
    return _isDone;
  }

  void Finish(CURLcode result) {
    long status = 0;
    curl_easy_getinfo(_curl, CURLINFO_RESPONSE_CODE, &status);
    Status = static_cast<int>(status);
    const char* address = nullptr;
    curl_easy_getinfo(_curl, CURLINFO_PRIMARY_IP, &address);
    Address = address;
    Progress = 1;
    if (result == CURLE_WRITE_ERROR) {
      Error = "The answer is larger than allowed.";
    } else if (result != CURLE_OK) {
      Status = 0;  // an incomplete answer doesn't count
      Error = _error[0] != '\0' ? _error : curl_easy_strerror(result);
    } else if (IsHttpError()) {
      Error = fmt::format("The server answered with HTTP status {}.", Status);
    }
    _isDone = true;
  }

 private:
  template <typename Option>
  void Set(CURLoption name, Option value) {
    curl_easy_setopt(_curl, name, value);
  }

  static std::size_t AppendBody(const char* bytes, std::size_t, std::size_t size, void* self) {
    auto& exchange = *static_cast<Exchange*>(self);
    if (size > exchange._maxSize - exchange.Body.size()) return 0;  // fails the request
    curl_off_t whole = 0;
    curl_off_t arrived = 0;
    curl_easy_getinfo(exchange._curl, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &whole);
    curl_easy_getinfo(exchange._curl, CURLINFO_SIZE_DOWNLOAD_T, &arrived);
    if (exchange.Body.empty() && whole > 0 && std::cmp_less_equal(whole, exchange._maxSize))
      exchange.Body.reserve(static_cast<std::size_t>(whole));
    exchange.Body.append(bytes, size);
    if (whole > 0)
      exchange.Progress = std::min(static_cast<float>(arrived) / static_cast<float>(whole), 1.0f);
    return size;
  }

  std::shared_ptr<Connections> _connections;
  std::string _body;
  std::size_t _maxSize;
  CURL* _curl;
  curl_slist* _headers = nullptr;
  char _error[CURL_ERROR_SIZE] = {};
  bool _isDone = false;
};

void HttpClient::Connections::Step() {
  int running = 0;
  curl_multi_perform(_multi, &running);
  int left = 0;
  while (const CURLMsg* message = curl_multi_info_read(_multi, &left)) {
    if (message->msg != CURLMSG_DONE) continue;
    Exchange* exchange = nullptr;
    curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &exchange);
    exchange->Finish(message->data.result);
  }
}

HttpClient::HttpClient() : _connections(std::make_shared<Connections>()) {}

std::shared_ptr<HttpExchange> HttpClient::Send(const HttpRequest& request) {
  CheckText(request.Url);
  CheckText(request.Method);
  for (const auto& [name, value] : request.Headers) CheckText(name), CheckText(value);
  return std::make_shared<Exchange>(_connections, request);
}

}  // namespace kelpo
