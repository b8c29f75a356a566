#pragma once

#include <functional>
#include <memory>

#include "client/link/CoreTcpConnector.h"

namespace kelpo {

// The client's connection to the game server, one at a time, with callbacks for its events. For the main
// thread. It never reconnects by itself.
class ConnectionAdapter {
 public:
  ConnectionAdapter(MakeTcpClient makeClient, const IClock& clock)
      : _makeClient(std::move(makeClient)), _clock(clock) {}

  // Called by Update.
  std::function<void()> OnConnect;
  std::function<void()> OnDisconnect;
  std::function<void()> OnError;  // the connection broke, or couldn't be made
  std::function<void(const PlayerMessage* message, DateTime arrived)> OnMessage;

  // Calls the callbacks for all events since the last call. Must be called first in each frame.
  void Update();

  // Replaces the earlier connection and drops its remaining events. Throws if the Ip isn't a literal address.
  void TryConnectToServer(const EndpointPayload& endpoint);
  void DisconnectFromServer();
  bool IsConnected() const { return _connector != nullptr && _connector->IsConnected(); }
  // See CoreTcpConnector.
  DateTime LastArrival() const { return _connector == nullptr ? DateTime() : _connector->LastArrival(); }

  // Throws if TryConnectToServer was never called. If the connection has ended, the message is lost.
  void Send(PlayerMessage& message);

 private:
  void Dispatch(const CoreTcpConnector::Event& event) const;

  const MakeTcpClient _makeClient;
  const IClock& _clock;
  std::unique_ptr<CoreTcpConnector> _connector;
};

}  // namespace kelpo
