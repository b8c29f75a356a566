#include "client/rooms/ClientGameSession.h"

#include "foundation/LogManager.h"

namespace kelpo {

ClientGameSession::ClientGameSession(AntiCore& core, GameServerAPI& api, const IClock& clock)
    : ClientGameSessionBase(core), _api(api), _evenBufferBoundsBalancer(clock) {
  _api.HandleMessage(this, &ClientGameSession::OnState);
  _api.HandleMessage(this, &ClientGameSession::OnEvents);
}

void ClientGameSession::Dispose() {
  StopProcessing();
  _api.RemoveAllHandlers(this);
}

void ClientGameSession::OnUpdate() {
  ProcessEvenBuffer();
  ReadyMsg ready;
  ready.NetControllersEvents = ProcessClientLogic();
  if (!ready.NetControllersEvents.empty()) _api.ReadyMessage(std::move(ready));
}

void ClientGameSession::ProcessEvenBuffer() {
  const auto count = [this] { return static_cast<int>(_evenlyElapsedBuffer.size()); };
  if (count() < _evenBufferBoundsBalancer.MinCount) return;
  while (count() > 0) {
    const ServerMessage message = std::move(_evenlyElapsedBuffer.front());
    _evenlyElapsedBuffer.pop_front();
    try {
      std::visit([this](const auto& each) { Process(each); }, message);
    } catch (const std::exception& error) {
      Error(LogOf<ClientGameSession>(), "Can't read a message of the match.", error);
    }
    if (count() <= _evenBufferBoundsBalancer.MaxCount) break;
  }
  _evenBufferBoundsBalancer.Process(count());
}

void ClientGameSession::Process(const StateMsg& state) {
  try {
    ReadState(state, Core.Domain.GetOrCreateNetPlayer({0}));
  } catch (const std::exception& error) {
    Error(LogOf<ClientGameSession>(), "Can't read the state of the match.", error);
    if (OnStateUnreadable) OnStateUnreadable();
    return;
  }
  if (OnStateApplied) OnStateApplied();
}

}  // namespace kelpo
