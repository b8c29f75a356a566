#pragma once

#include <string>

#include "engine/device/ExternalServices.h"
#include "protocol/Record.h"
#include "reactive/CompositeDisposable.h"

namespace kelpo {

class GameEventBus;

// Which game event is reported under which name.
struct AnalyticsEventMapConfig {
  String AnalyticsEventId;
  String GameEventType;  // full name of its class
  bool HasParameters = false;

  RECORD(AnalyticsEventMapConfig, "Core.Analytic", AnalyticsEventId, GameEventType, HasParameters)
};

struct ProductAnalyticsConfig {
  List<AnalyticsEventMapConfig> Events;
  Secret ApiKey;  // without one nothing is reported
  String SchemeVersion;

  RECORD(ProductAnalyticsConfig, "Core.Analytic", Events, ApiKey, SchemeVersion)
};

// Reports game events to the analytics service. Does nothing without an ApiKey.
class ProductAnalyticSystem {
 public:
  ProductAnalyticSystem(ProductAnalyticsConfig config, GameEventBus& events, IAnalyticsClient& client)
      : _config(std::move(config)), _events(events), _client(client) {}
  ~ProductAnalyticSystem();
  ProductAnalyticSystem(const ProductAnalyticSystem&) = delete;
  ProductAnalyticSystem& operator=(const ProductAnalyticSystem&) = delete;

  void Initialize();
  void Start();
  void Stop();
  void SetEventSharedProperty(const std::string& name, const ServiceValue& value);

 private:
  void Report(const AnalyticsEventMapConfig& entry);

  const ProductAnalyticsConfig _config;
  GameEventBus& _events;
  IAnalyticsClient& _client;
  bool _isOn = false;
  CompositeDisposable _subscriptions;
};

}  // namespace kelpo
