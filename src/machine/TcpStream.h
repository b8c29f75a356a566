#pragma once

#include <array>
#include <asio/ip/tcp.hpp>
#include <cstddef>
#include <memory>
#include <span>
#include <system_error>
#include <vector>

namespace kelpo {

// What both ends of a connection have in common: reads all that arrives, and writes what is sent, in order.
// To be used on the thread that runs the socket's context.
class TcpStream : public std::enable_shared_from_this<TcpStream> {
 public:
  explicit TcpStream(asio::io_context& context) : Socket(context) {}
  explicit TcpStream(asio::ip::tcp::socket socket) : Socket(std::move(socket)) {}
  virtual ~TcpStream() = default;

  void Send(std::vector<std::byte> bytes);  // dropped if it isn't open
  void Close();                             // no callback is called after this
  bool IsOpen() const { return _isOpen; }
  std::size_t Unsent() const { return _unsent.size(); }  // bytes that the other side hasn't taken yet

 protected:
  void Open();  // call it once the socket is connected

  virtual void OnReceived(std::span<const std::byte> bytes) = 0;
  // The connection has ended, but not by Close. Without an error, the other side has closed it.
  virtual void OnEnded(const std::error_code& error) = 0;

  asio::ip::tcp::socket Socket;

 private:
  void Receive();
  void Write();
  void End(const std::error_code& error);

  bool _isOpen = false;
  std::array<std::byte, 16384> _received;
  std::vector<std::byte> _unsent;
  bool _isReceiving = false;  // OnReceived is running: its answers are sent together afterwards
  bool _isFull = false;       // the system's send buffer is full
};

}  // namespace kelpo
