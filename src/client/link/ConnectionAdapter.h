#pragma once

#include <functional>
#include <memory>

#include "client/link/CoreTcpConnector.h"

namespace kelpo {

// The way to the game server: one connection at a time, and what is heard of it. All of it is for the main
// thread. It never connects by itself.
class ConnectionAdapter {
 public:
  ConnectionAdapter(MakeTcpClient makeClient, const IClock& clock)
      : _makeClient(std::move(makeClient)), _clock(clock) {}

  // Called by Update.
  std::function<void()> OnConnect;
  std::function<void()> OnDisconnect;
  std::function<void()> OnError;  // the connection failed, or never stood
  std::function<void(const PlayerMessage* message, DateTime arrived)> OnMessage;

  // Tells everything that has happened since the last time. The first thing in a frame.
  void Update();

  // What was still to be told of an earlier connection never is. An Ip that is no literal address is an
  // error.
  void TryConnectToServer(const EndpointPayload& endpoint);
  void DisconnectFromServer();
  bool IsConnected() const { return _connector != nullptr && _connector->IsConnected(); }

  // An error when there was never a connection; without one now the message is lost.
  void Send(PlayerMessage& message);

 private:
  void Tell(const CoreTcpConnector::Event& event) const;

  const MakeTcpClient _makeClient;
  const IClock& _clock;
  std::unique_ptr<CoreTcpConnector> _connector;
};

}  // namespace kelpo
