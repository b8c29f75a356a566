#include "app/ProductAnalyticSystem.h"

#include "foundation/LogManager.h"
#include "ui/events/GameEventBus.h"

namespace kelpo {

ProductAnalyticSystem::~ProductAnalyticSystem() { Stop(); }

void ProductAnalyticSystem::Initialize() {
  if (_config.ApiKey.empty()) return Warn(LogOf<ProductAnalyticSystem>(), "Analytic is turned off!");
  _client.Initialize(_config.ApiKey);
  _isOn = true;
  for (const AnalyticsEventMapConfig& entry : _config.Events) {
    try {
      Report(entry);
    } catch (const std::exception& error) {  // the others are reported all the same
      Error(LogOf<ProductAnalyticSystem>(), entry.AnalyticsEventId + " can't be reported.", error);
    }
  }
  Start();
}

void ProductAnalyticSystem::Report(const AnalyticsEventMapConfig& entry) {
  const TypeDescriptor& type = FindGameEventType(entry.GameEventType);
  if (!entry.HasParameters) {
    const std::function<void()> report = [this, id = entry.AnalyticsEventId] { _client.LogEvent(id, {}); };
    _events.Subscribe(type, report, GameEventQueue::NextFrame).AddTo(_subscriptions);
    return;
  }
  const std::function<void(const IGameEvent&)> report = [this, id = entry.AnalyticsEventId,
                                                         &type](const IGameEvent& event) {
    const auto* parameters = dynamic_cast<const IGameEventWithParams*>(&event);
    if (parameters == nullptr) {
      Error(LogOf<ProductAnalyticSystem>(),
            "Event " + std::string(type.Name()) + " doesn't have parameters!");
    }
    _client.LogEvent(id, parameters == nullptr ? ServiceValues() : parameters->Parameters);
  };
  _events.Subscribe(type, report, GameEventQueue::NextFrame).AddTo(_subscriptions);
}

void ProductAnalyticSystem::Start() {
  if (!_isOn) return;
  _client.SetLogging(true);
  _client.SetUserProperty("analytics_schema_version", std::string(_config.SchemeVersion));
}

void ProductAnalyticSystem::Stop() {
  if (_isOn) _client.SetLogging(false);
}

void ProductAnalyticSystem::SetEventSharedProperty(const std::string& name, const ServiceValue& value) {
  if (_isOn) _client.SetUserProperty(name, value);
}

}  // namespace kelpo
