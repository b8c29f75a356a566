#include "client/link/ConnectionAdapter.h"

#include <stdexcept>

#include "foundation/LogManager.h"

namespace kelpo {
namespace {

// Calls a copy, as the callback may replace itself.
template <typename Function, typename... Arguments>
void Call(const Function& function, const Arguments&... arguments) {
  const Function called = function;
  if (called) called(arguments...);
}

}  // namespace

void ConnectionAdapter::Update() {
  while (_connector != nullptr) {
    const auto event = _connector->Next();
    if (!event) return;
    Dispatch(*event);
  }
}

void ConnectionAdapter::Dispatch(const CoreTcpConnector::Event& event) const {
  switch (event.What) {
    case CoreTcpConnector::Event::Connected:
      Trace(LogOf<ConnectionAdapter>(), "Connected to server");
      return Call(OnConnect);
    case CoreTcpConnector::Event::Disconnected:
      Trace(LogOf<ConnectionAdapter>(), "Disconnected from server");
      return Call(OnDisconnect);
    case CoreTcpConnector::Event::Failed:
      Error(LogOf<ConnectionAdapter>(), "Connection error: " + event.Error);
      return Call(OnError);
    case CoreTcpConnector::Event::Received:
      return Call(OnMessage, event.Message.get(), event.Time);
  }
}

void ConnectionAdapter::TryConnectToServer(const EndpointPayload& endpoint) {
  _connector = std::make_unique<CoreTcpConnector>(_makeClient, endpoint, _clock);
}

void ConnectionAdapter::DisconnectFromServer() {
  if (_connector != nullptr) _connector->Disconnect();
}

void ConnectionAdapter::Send(PlayerMessage& message) {
  if (_connector == nullptr) throw std::logic_error("There is no connection yet.");
  _connector->Send(message);
}

}  // namespace kelpo
