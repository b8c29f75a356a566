#pragma once

#include <atomic>
#include <memory>
#include <optional>
#include <string>

#include "engine/machine/TcpClient.h"
#include "foundation/FixedConcurrentQueue.h"
#include "foundation/IClock.h"
#include "protocol/ClientProtoFormatter.h"
#include "protocol/EndpointPayload.h"

namespace kelpo {

// One connection to the game server, from its beginning to its end. Messages are cut and decoded on the
// network's thread; all that happens then waits here until the main thread fetches it.
class CoreTcpConnector final : private ITcpListener {
 public:
  struct Event {
    enum Kind { Connected, Disconnected, Failed, Received } What;
    DateTime Time;                             // when the network told it
    std::unique_ptr<PlayerMessage> Message{};  // none when no message has the id that came
    std::string Error{};
  };

  // Begins to connect. An address that isn't a literal one is an error.
  CoreTcpConnector(const MakeTcpClient& makeClient, const EndpointPayload& endpoint, const IClock& clock);

  bool IsConnected() const { return _client->IsConnected(); }
  void Disconnect() { _client->Disconnect(); }
  void Send(PlayerMessage& message);  // gives it its number

  // What happened next, if anything did.
  std::optional<Event> Next() { return _events.TryDequeue(); }

 private:
  void OnConnected() override { _events.Enqueue({Event::Connected, _clock.Now()}); }
  void OnDisconnected() override { _events.Enqueue({Event::Disconnected, _clock.Now()}); }
  void OnReceived(std::span<const std::byte> bytes) override;
  void OnSocketError(const std::string& name) override;
  void Fail(const std::string& error);

  const IClock& _clock;
  FixedConcurrentQueue<Event> _events;
  ClientProtoFormatter _sent;
  std::uint16_t _packetId = 0;
  ClientProtoFormatter _received;  // the network thread's
  bool _isBroken = false;          // and this: what follows can't be read
  std::unique_ptr<ITcpClient> _client;
};

}  // namespace kelpo
