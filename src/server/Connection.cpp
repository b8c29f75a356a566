#include "server/Connection.h"

#include <fmt/format.h>

#include "foundation/LogManager.h"

namespace kelpo {

std::vector<std::unique_ptr<PlayerMessage>> Connection::Read(std::span<const std::byte> bytes) {
  _lastReceived = _clock.Now();
  const std::span chunk(reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size());
  std::vector<std::unique_ptr<PlayerMessage>> messages;
  for (auto& received : _formatter.ReadPlayerMessages(chunk)) {
    CheckRateLimit();
    if (received.message == nullptr)
      throw BadClient(fmt::format("unknown message {}", static_cast<int>(received.type)));
    messages.push_back(std::move(received.message));
  }
  return messages;
}

// Each message uses up its share of a second. Up to MaxDelay of unused time is saved, since messages can be
// delayed and then arrive together.
void Connection::CheckRateLimit(int messages) {
  _usedUntil =
      std::max(_usedUntil, _lastReceived - MaxDelay) + messages * TimeSpan(1s) / MaxMessagesPerSecond;
  if (_usedUntil > _lastReceived) throw BadClient("too many messages");
}

void Connection::Close() {
  _hasEnded = true;
  _server.Disconnect(_number);
}

void Connection::Send(PlayerMessage& message) {
  if (_hasEnded) return;
  if (_server.Unsent(_number) > MaxUnsentBytes) {
    Warn(LogOf<Connection>(),
         fmt::format("Closing connection {} from {}: the client doesn't read its messages", _number,
                     Origin()));
    return Close();
  }
  message.PacketId = ++_packetId;
  const std::vector<std::uint8_t> frame = _formatter.Format(message);
  const auto bytes = std::as_bytes(std::span(frame));
  _server.Send(_number, {bytes.begin(), bytes.end()});
}

}  // namespace kelpo
