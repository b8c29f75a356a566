#include "machine/TcpStream.h"

#include <netinet/tcp.h>

#include <asio/buffer.hpp>

namespace kelpo {
namespace {

constexpr int TimeOutMs = 20000;

// A peer that has lost the network can't close its connection. By default, the system would wait for it for a
// quarter of an hour. On an idle connection, it sends a keep-alive probe after 5 s, and then one every
// second. It takes many probes, as the time-out counts from the last data: with two, an interruption of 6 s
// could end the connection.
void EnableKeepAlive(asio::ip::tcp::socket& socket) {
  using asio::detail::socket_option::integer;
  std::error_code ignored;
  socket.set_option(asio::socket_base::keep_alive(true), ignored);
  socket.set_option(integer<IPPROTO_TCP, TCP_KEEPIDLE>(5), ignored);
  socket.set_option(integer<IPPROTO_TCP, TCP_KEEPINTVL>(1), ignored);
  socket.set_option(integer<IPPROTO_TCP, TCP_USER_TIMEOUT>(TimeOutMs), ignored);
}

}  // namespace

void TcpStream::Open() {
  std::error_code ignored;
  Socket.set_option(asio::ip::tcp::no_delay(true), ignored);
  Socket.non_blocking(true, ignored);
  EnableKeepAlive(Socket);
  _isOpen = true;
  Receive();
}

void TcpStream::Close() {
  Write();  // the last message may say why the connection is closed
  _isOpen = false;
  std::error_code ignored;
  Socket.close(ignored);
}

void TcpStream::End(const std::error_code& error) {
  Close();
  OnEnded(error == asio::error::eof ? std::error_code() : error);
}

void TcpStream::Receive() {
  Socket.async_read_some(asio::buffer(_received),
                         [this, self = shared_from_this()](const std::error_code& error, std::size_t size) {
                           if (!_isOpen) return;
                           if (error) return End(error);
                           _isReceiving = true;
                           OnReceived(std::span<const std::byte>(_received).first(size));
                           _isReceiving = false;
                           Write();
                           if (_isOpen) Receive();
                         });
}

// Answers to data that arrived together are sent together.
void TcpStream::Send(std::vector<std::byte> bytes) {
  if (!_isOpen) return;
  if (_unsent.empty()) {
    _unsent = std::move(bytes);
  } else {
    _unsent.insert(_unsent.end(), bytes.begin(), bytes.end());
  }
  if (!_isReceiving) Write();
}

// Writes at once what the system takes, instead of waiting for a turn in the event loop.
void TcpStream::Write() {
  if (!_isOpen || _isFull || _unsent.empty()) return;
  std::error_code error;
  const std::size_t sent = Socket.write_some(asio::buffer(_unsent), error);
  _unsent.erase(_unsent.begin(), _unsent.begin() + std::ptrdiff_t(sent));
  if (_unsent.empty()) return _unsent.shrink_to_fit();
  _isFull = true;
  Socket.async_wait(Socket.wait_write,
                    [this, self = shared_from_this(), error](const std::error_code& stopped) {
                      if (!_isOpen) return;
                      if (stopped) return End(stopped);
                      // Reported here, as callers of Send don't expect a callback.
                      if (error && error != asio::error::would_block) return End(error);
                      _isFull = false;
                      Write();
                    });
}

}  // namespace kelpo
