#pragma once

#include <map>
#include <string>
#include <vector>

#include "entities/Interfaces.h"
#include "entities/Property.h"
#include "match/StepInterfaces.h"

namespace kelpo {

class Collector;
struct CollectorInfo;
struct CollectorSpawnZoneInfo;

// Creates the collectors: at the start of the match, after some time, or when others are full.
class CollectorCreator final : public Entity, public IManagedLifetime, public IListener, public IScattered {
 public:
  Property<class Match*> Match{this, "Match"};
  Property<class NamedTimers*> NamedTimers{this, "NamedTimers"};
  Service<class Rnd> Rnd{this, "Rnd"};

  void AddCollectorToSpawn(const CollectorInfo& info, int delayMs);

  void OnStart() override;
  void OnFinish() override;
  void Rules(ListenerContext& context) override;
  void ScatteredUpdate() override;

 private:
  struct Zone {
    const CollectorSpawnZoneInfo* Info;
    Collector* Occupant;
  };
  struct Waiting {
    std::string TimerName;
    const CollectorInfo* Info;
    int DelayMs;
  };

  void CreateInitialCollectors();
  void QueueDelayedCollectors();
  void OnCollectorDestroyed(const Collector& collector);

  bool TrySpawnCollector(const CollectorInfo& info);
  void SpawnCollectorInSpawnZone(const CollectorInfo& info, Zone& zone);
  std::vector<Zone*> ZonesFor(const CollectorInfo& info);
  std::vector<int> FillingWeights() const;

  std::vector<Zone> _zones;
  std::vector<Waiting> _queue;
  std::map<int, int> _spawnCounts;  // by the collector's id
  int _fillCount = 0;
};

}  // namespace kelpo
