#include "client/contexts/ContextBase.h"

#include <fmt/format.h>

#include "client/login/GameController.h"
#include "foundation/LogManager.h"
#include "foundation/TypeName.h"

namespace kelpo {

ContextBase::ContextBase(GameController& client) : Client(client), Api(client.Api) {}

void ContextBase::OnInitialized() {
  IsInitialized = true;
  Trace(LogOf<ContextBase>(), [this] { return ShortName(GetTypeName(*this)) + " is initialized."; });
}

void ContextBase::Dispose() {
  if (Alive.IsDisposed()) return;
  OnDispose();
  Alive.Dispose();
  Api.RemoveAllHandlers(this);
  IsInitialized = false;
  Trace(LogOf<ContextBase>(), [this] { return ShortName(GetTypeName(*this)) + " is disposed."; });
}

Disposable ContextBase::Run(Coroutine routine) {
  const auto process = Client.Services.Routines.RunCoroutine(std::move(routine));
  return Disposable::Of([process] { process->Kill(); }).AddTo(Alive);
}

Coroutine ContextBase::CountDown(std::function<DateTime()> end, Reactive<int>& secondsLeft) {
  constexpr std::int64_t Extra = 60, Day = 24 * 60 * 60;
  const TimeSpan ahead = Api.ServerDatetime - Api.ClientDatetime;
  while (true) {
    const TimeSpan remaining = end() - ahead - Client.Services.Clock.Now();
    Trace(LogOf<ContextBase>(),
          [&] { return fmt::format("TimerCoroutine: {} =>  {}", ToText(end()), ToText(remaining)); });
    std::int64_t seconds = std::chrono::duration_cast<std::chrono::seconds>(remaining).count() + Extra;
    if (seconds >= Day && seconds <= Day + Extra) seconds = Day - 1;
    secondsLeft = static_cast<int>(std::clamp<std::int64_t>(seconds, 0, std::numeric_limits<int>::max()));
    co_yield 5;
  }
}

}  // namespace kelpo
