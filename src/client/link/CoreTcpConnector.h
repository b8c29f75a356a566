#pragma once

#include <atomic>
#include <memory>
#include <optional>
#include <string>

#include "foundation/FixedConcurrentQueue.h"
#include "foundation/IClock.h"
#include "machine/TcpClient.h"
#include "protocol/ClientProtoFormatter.h"
#include "protocol/EndpointPayload.h"

namespace kelpo {

// One connection to the game server. The network thread decodes its messages and queues all events; the main
// thread takes them by Next().
class CoreTcpConnector final : private ITcpListener {
 public:
  struct Event {
    enum Kind { Connected, Disconnected, Failed, Received } What;
    DateTime Time;                             // when it happened
    std::unique_ptr<PlayerMessage> Message{};  // null if its id is unknown
    std::string Error{};
  };

  // Starts to connect. Throws if the endpoint's Ip isn't a literal address.
  CoreTcpConnector(const MakeTcpClient& makeClient, const EndpointPayload& endpoint, const IClock& clock);

  bool IsConnected() const { return _client->IsConnected(); }
  void Disconnect() { _client->Disconnect(); }
  void Send(PlayerMessage& message);  // sets its PacketId

  // When the latest bytes arrived, also those of an incomplete message. Before the first ones, the start of
  // the year 1.
  DateTime LastArrival() const { return _lastArrival; }

  // Removes and returns the oldest event; empty if there is none.
  std::optional<Event> Next() { return _events.TryDequeue(); }

 private:
  void OnConnected() override { _events.Enqueue({Event::Connected, _clock.Now()}); }
  void OnDisconnected() override { _events.Enqueue({Event::Disconnected, _clock.Now()}); }
  void OnReceived(std::span<const std::byte> bytes) override;
  void OnSocketError(const std::string& name) override;
  void Fail(const std::string& error);

  const IClock& _clock;
  FixedConcurrentQueue<Event> _events;
  std::atomic<DateTime> _lastArrival = DateTime();
  ClientProtoFormatter _sent;
  std::uint16_t _packetId = 0;
  ClientProtoFormatter _received;  // only for the network thread
  bool _isBroken = false;          // likewise; set when received bytes can't be decoded
  std::unique_ptr<ITcpClient> _client;
};

}  // namespace kelpo
