#include "engine/stage/ComponentEvent.h"

namespace kelpo {

void AnyComponentEvent::ListenAny(const StageItem* listener, std::function<void(const Value&)> callback) {
  std::erase_if(_listeners, [](const auto& known) { return known->IsOver(); });
  _listeners.push_back(
      std::make_shared<Listener>(AnyHandle(listener), listener != nullptr, false, std::move(callback)));
}

void AnyComponentEvent::StopListening(const StageItem* listener) {
  const AnyHandle item(listener);
  for (const auto& known : _listeners) {
    if (known->Item == item) known->HasStopped = true;
  }
  // Also frees what their callbacks captured.
  std::erase_if(_listeners, [](const auto& known) { return known->HasStopped; });
}

void AnyComponentEvent::Notify(const Value& argument) {
  const auto listeners = _listeners;
  for (const auto& listener : listeners) {
    if (!listener->IsOver()) listener->Callback(argument);
  }
}

}  // namespace kelpo
