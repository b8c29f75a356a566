#include "engine/machine/TcpStream.h"

#include <asio/write.hpp>

namespace kelpo {

void TcpStream::Open() {
  std::error_code ignored;
  Socket.set_option(asio::ip::tcp::no_delay(true), ignored);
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

void TcpStream::Send(std::vector<std::byte> bytes) {
  if (!_isOpen) return;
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
