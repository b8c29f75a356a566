#pragma once

#include <asio/buffer.hpp>
#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/read_until.hpp>
#include <asio/write.hpp>
#include <functional>
#include <string>
#include <thread>
#include <utility>

namespace kelpo {

// Serves a number of connections on this machine, one after the other.
class LocalServer {
 public:
  using Serve = std::function<void(asio::ip::tcp::socket&)>;

  explicit LocalServer(Serve serve, int count = 1)
      : _thread([this, serve = std::move(serve), count] {
          for (int i = 0; i < count; ++i) {
            asio::ip::tcp::socket socket = _acceptor.accept();
            serve(socket);
          }
        }) {}
  ~LocalServer() { _thread.join(); }

  int Port() const { return _acceptor.local_endpoint().port(); }

 private:
  asio::io_context _context;
  asio::ip::tcp::acceptor _acceptor{_context, {asio::ip::address_v4::loopback(), 0}};
  std::thread _thread;
};

}  // namespace kelpo
