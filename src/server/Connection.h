#pragma once

#include <memory>
#include <span>
#include <stdexcept>
#include <vector>

#include "foundation/IClock.h"
#include "machine/TcpServer.h"
#include "protocol/ClientProtoFormatter.h"

namespace kelpo {

// Thrown when a client sends something that no honest client sends. The server then closes its connection.
class BadClient : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// The connection to one client, with limits that protect the server. Read and CheckRateLimit throw BadClient
// if the client exceeds one.
class Connection {
 public:
  Connection(ITcpServer& server, int number, const IClock& clock)
      : _server(server), _number(number), _clock(clock), _origin(server.Origin(number)) {}

  // The messages that these bytes complete.
  std::vector<std::unique_ptr<PlayerMessage>> Read(std::span<const std::byte> bytes);
  void Send(PlayerMessage& message);
  void Close();
  int Number() const { return _number; }
  const std::string& Origin() const { return _origin; }  // also known after the connection has ended
  // Counts messages towards the rate limit. An expensive request counts as several.
  void CheckRateLimit(int messages = 1);

 private:
  static constexpr std::size_t MaxMessageSize = 64 * 1024;
  // A match sends up to 40 KB a second, and a connection may be interrupted for up to 20 s.
  static constexpr std::size_t MaxUnsentBytes = 1024 * 1024;
  static constexpr int MaxMessagesPerSecond = 100;
  static constexpr TimeSpan MaxDelay = 6s;  // messages delayed by up to this may arrive together

  ITcpServer& _server;
  const int _number;
  const IClock& _clock;
  const std::string _origin;
  ClientProtoFormatter _formatter{MaxMessageSize};
  std::uint16_t _packetId = 0;
  DateTime _lastReceived = _clock.Now();
  DateTime _usedUntil;
  bool _hasEnded = false;
};

}  // namespace kelpo
