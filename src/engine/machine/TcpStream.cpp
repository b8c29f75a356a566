#include "engine/machine/TcpStream.h"

#include <netinet/tcp.h>

#include <asio/write.hpp>

namespace kelpo {
namespace {

constexpr int PatienceMs = 20000;

// Who has lost the network can't say goodbye, and the system would wait for him for a quarter of an hour.
void NoticeSilence(asio::ip::tcp::socket& socket) {
  using asio::detail::socket_option::integer;
  std::error_code ignored;
  socket.set_option(asio::socket_base::keep_alive(true), ignored);
  socket.set_option(integer<IPPROTO_TCP, TCP_KEEPIDLE>(PatienceMs / 2000), ignored);
  socket.set_option(integer<IPPROTO_TCP, TCP_KEEPINTVL>(PatienceMs / 4000), ignored);
  socket.set_option(integer<IPPROTO_TCP, TCP_USER_TIMEOUT>(PatienceMs), ignored);
}

}  // namespace

void TcpStream::Open() {
  std::error_code ignored;
  Socket.set_option(asio::ip::tcp::no_delay(true), ignored);
  Socket.non_blocking(true, ignored);
  NoticeSilence(Socket);
  _isOpen = true;
  Receive();
}

void TcpStream::Close() {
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
                           OnReceived(std::span<const std::byte>(_received).first(size));
                           if (_isOpen) Receive();
                         });
}

// What the system takes at once needn't wait until all others had their turn.
void TcpStream::Send(std::vector<std::byte> bytes) {
  if (!_isOpen) return;
  if (_unsent == 0) {
    std::error_code failed;  // the rest will fail, too, and tells
    const std::size_t sent = Socket.write_some(asio::buffer(bytes), failed);
    bytes.erase(bytes.begin(), bytes.begin() + std::ptrdiff_t(sent));
  }
  if (bytes.empty()) return;
  _unsent += bytes.size();
  _waiting.push_back(std::move(bytes));
  if (_sending.empty()) SendWaiting();
}

void TcpStream::SendWaiting() {
  _sending.swap(_waiting);
  std::vector<asio::const_buffer> buffers;
  for (const auto& bytes : _sending) buffers.emplace_back(bytes.data(), bytes.size());
  asio::async_write(Socket, buffers,
                    [this, self = shared_from_this()](const std::error_code& error, std::size_t size) {
                      _unsent -= size;
                      _sending.clear();
                      if (!_isOpen) return;
                      if (error) return End(error);
                      if (!_waiting.empty()) SendWaiting();
                    });
}

}  // namespace kelpo
