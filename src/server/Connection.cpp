#include "server/Connection.h"

#include <fmt/format.h>

#include "foundation/LogManager.h"

namespace kelpo {

std::vector<std::unique_ptr<PlayerMessage>> Connection::Read(std::span<const std::byte> bytes) {
  _lastHeard = _clock.Now();
  const std::span chunk(reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size());
  std::vector<std::unique_ptr<PlayerMessage>> messages;
  for (auto& received : _formatter.ReadPlayerMessages(chunk)) {
    Count();
    if (received.message == nullptr)
      throw BadClient(fmt::format("sends an unknown message {}", static_cast<int>(received.type)));
    messages.push_back(std::move(received.message));
  }
  return messages;
}

// The rate limit. Each message uses up its share of a second. A client may make up for up to LongestDelay of
// unused time, as messages arrive together after a delay.
void Connection::Count(int messages) {
  _spent = std::max(_spent, _lastHeard - LongestDelay) + messages * TimeSpan(1s) / MostInASecond;
  if (_spent > _lastHeard) throw BadClient("sends too many messages");
}

void Connection::Close() {
  _hasEnded = true;
  _server.Disconnect(_number);
}

void Connection::Send(PlayerMessage& message) {
  if (_hasEnded) return;
  if (_server.Unsent(_number) > MostUnsent) {
    Warn(LogOf<Connection>(),
         fmt::format("Connection {} from {} ends: doesn't take what is sent", _number, Origin()));
    return Close();
  }
  message.PacketId = ++_packetId;
  const std::vector<std::uint8_t> frame = _formatter.Format(message);
  const auto bytes = std::as_bytes(std::span(frame));
  _server.Send(_number, {bytes.begin(), bytes.end()});
}

}  // namespace kelpo
