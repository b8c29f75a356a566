#include "match/level/CollectorCreator.h"

#include <fmt/format.h>

#include <algorithm>

#include "definitions/LevelDef.h"
#include "entities/Container.h"
#include "entities/ListenerContext.h"
#include "foundation/LogManager.h"
#include "foundation/Rnd.h"
#include "match/NamedTimers.h"
#include "match/level/Arena.h"
#include "match/level/Collector.h"
#include "match/level/Match.h"

namespace kelpo {

void CollectorCreator::OnStart() {
  for (const CollectorSpawnZoneInfo& zone : Match->LevelDef().CollectorSpawnZones)
    _zones.push_back({&zone, nullptr});
}

void CollectorCreator::OnFinish() { DestroyAll<Collector>(); }

void CollectorCreator::Rules(ListenerContext& context) {
  context.For(this)
      .On([](const CollectorCreator& creator) { return creator.Match->State == MatchState::InProgress; })
      .OfRuleName("Rule_CollectorCreator_1")
      .WhenTrue([this] {
        CreateInitialCollectors();
        QueueDelayedCollectors();
      });
  context.For<Collector>().When(LifetimeEventType::OnDestroyed).Do([this](const Collector& collector) {
    if (Match->State == MatchState::InProgress) OnCollectorDestroyed(collector);
  });
}

void CollectorCreator::CreateInitialCollectors() {
  std::vector<const CollectorInfo*> anywhere;
  std::vector<const CollectorInfo*> dedicated;
  for (const CollectorInfo& info : Match->LevelDef().Collectors) {
    if (info.SpawnAfterFillCount > 0 || info.SpawnAfterSeconds > 0) continue;
    (ZonesFor(info).empty() ? anywhere : dedicated).push_back(&info);
  }
  std::vector<int> weights = FillingWeights();
  if (const auto free = std::size_t(std::ranges::count(weights, 1)); anywhere.size() > free) {
    Error(LogOf<CollectorCreator>(),
          fmt::format("The level has {} collectors for {} zones; the others are left out", anywhere.size(),
                      free));
    anywhere.resize(free);
  }
  const std::vector<int> places = Rnd->ArrangeToBuckets(weights, int(anywhere.size()));
  for (std::size_t i = 0; i < anywhere.size(); ++i)
    SpawnCollectorInSpawnZone(*anywhere[i], _zones[places[i]]);
  for (const CollectorInfo* info : dedicated) SpawnCollectorInSpawnZone(*info, *ZonesFor(*info).front());
}

void CollectorCreator::QueueDelayedCollectors() {
  for (const CollectorInfo& info : Match->LevelDef().Collectors) {
    if (info.SpawnAfterSeconds > 0) AddCollectorToSpawn(info, MsOf(info.SpawnAfterSeconds));
  }
}

void CollectorCreator::OnCollectorDestroyed(const Collector& collector) {
  for (Zone& zone : _zones) {
    if (zone.Occupant == &collector) zone.Occupant = nullptr;
  }
  const CollectorInfo& full = collector.CollectorInfo();
  if (full.SpawnDelayMs > 0) AddCollectorToSpawn(full, full.SpawnDelayMs);
  ++_fillCount;
  for (const CollectorInfo& info : Match->LevelDef().Collectors) {
    if (info.SpawnAfterFillCount == _fillCount) AddCollectorToSpawn(info, info.SpawnDelayMs);
  }
}

void CollectorCreator::AddCollectorToSpawn(const CollectorInfo& info, int delayMs) {
  _queue.push_back({fmt::format("spawnCollector_{}", info.Id), &info, delayMs});
  NamedTimers->Start(_queue.back().TimerName);
}

void CollectorCreator::ScatteredUpdate() {
  for (std::size_t i = 0; i < _queue.size();) {
    const Waiting each = _queue[i];
    if (NamedTimers->Delay(each.TimerName, each.DelayMs) && TrySpawnCollector(*each.Info)) {
      _queue.erase(_queue.begin() + std::ptrdiff_t(i));
    } else {
      ++i;
    }
  }
}

// Uses the next of the collector's own zones if it is free, otherwise any free zone that is open to all
// collectors. Returns false if there is none.
bool CollectorCreator::TrySpawnCollector(const CollectorInfo& info) {
  if (const std::vector<Zone*> own = ZonesFor(info); !own.empty()) {
    Zone& next = *own[_spawnCounts[info.Id] % own.size()];
    if (next.Occupant == nullptr) {
      SpawnCollectorInSpawnZone(info, next);
      return true;
    }
  }
  const std::vector<int> weights = FillingWeights();
  if (std::ranges::count(weights, 1) == 0) return false;
  SpawnCollectorInSpawnZone(info, _zones[Rnd->GetWeighted(weights)]);
  return true;
}

void CollectorCreator::SpawnCollectorInSpawnZone(const CollectorInfo& info, Zone& zone) {
  const Vector2 position =
      Match->Arena->DrawPlace([&] { return zone.Info->SpawnArea.GetRndPointInside(*Rnd); });
  Debug(LogOf<CollectorCreator>(),
        [&] { return fmt::format("Creating collector {} at {}", info.Id, position.ToString()); });
  zone.Occupant = &Create<Collector>([&](Collector& it) {
    it.CollectorInfoId = info.Id;
    it.Position = position;
  });
  ++_spawnCounts[info.Id];
}

std::vector<CollectorCreator::Zone*> CollectorCreator::ZonesFor(const CollectorInfo& info) {
  std::vector<Zone*> zones;
  for (Zone& zone : _zones) {
    if (zone.Info->CollectorId == info.Id) zones.push_back(&zone);
  }
  return zones;
}

// Returns 1 for each zone that is free and open to all collectors, 0 for the others.
std::vector<int> CollectorCreator::FillingWeights() const {
  std::vector<int> weights;
  for (const Zone& zone : _zones)
    weights.push_back(zone.Occupant == nullptr && zone.Info->CollectorId < 0 ? 1 : 0);
  return weights;
}

}  // namespace kelpo
