#include "client/link/CoreTcpConnector.h"

#include <fmt/format.h>

namespace kelpo {

CoreTcpConnector::CoreTcpConnector(const MakeTcpClient& makeClient, const EndpointPayload& endpoint,
                                   const IClock& clock)
    : _clock(clock), _client(makeClient(endpoint.Ip, endpoint.Port, *this)) {
  _client->Connect();
}

void CoreTcpConnector::Send(PlayerMessage& message) {
  message.PacketId = ++_packetId;  // after 65535 comes 0
  const std::vector<std::uint8_t> frame = _sent.Format(message);
  const auto bytes = std::as_bytes(std::span(frame));
  _client->Send({bytes.begin(), bytes.end()});
}

void CoreTcpConnector::OnReceived(std::span<const std::byte> bytes) {
  _lastArrival = _clock.Now();
  if (_isBroken) return;
  try {
    const std::span chunk(reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size());
    for (auto& received : _received.ReadPlayerMessages(chunk)) {
      _events.Enqueue({Event::Received, _clock.Now(), std::move(received.message)});
    }
  } catch (const std::exception& error) {
    _isBroken = true;
    Fail(fmt::format("Error read message. Trying disconnect... {}", error.what()));
  }
}

void CoreTcpConnector::OnSocketError(const std::string& name) {
  Fail(fmt::format("Client caught an error with code {}", name));
}

void CoreTcpConnector::Fail(const std::string& error) {
  _events.Enqueue({Event::Failed, _clock.Now(), nullptr, error});
  _client->Disconnect();
}

}  // namespace kelpo
