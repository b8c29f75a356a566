#include "match/level/Collector.h"

#include <algorithm>
#include <stdexcept>

#include "definitions/LevelDef.h"
#include "match/level/Match.h"

namespace kelpo {

const CollectorInfo& Collector::CollectorInfo() const {
  const auto& all = Match->LevelDef().Collectors;
  const auto found = std::ranges::find(all, CollectorInfoId(), &kelpo::CollectorInfo::Id);
  if (found == all.end()) throw std::out_of_range("The level has no such collector");
  return *found;
}

int Collector::RemainingCapacity() const { return CollectorInfo().Capacity - CollectedCount; }

float Collector::Progress() const { return float(RemainingCapacity()) / float(CollectorInfo().Capacity); }

void Collector::AddDeliveringPlayer(Player& player) {
  if (std::ranges::find(_deliveringPlayers, &player) == _deliveringPlayers.end())
    _deliveringPlayers.push_back(&player);
  IsCollecting = true;
}

void Collector::RemoveDeliveringPlayer(Player& player) {
  std::erase(_deliveringPlayers, &player);
  IsCollecting = !_deliveringPlayers.empty();
}

void Collector::TransferKelpos(int count) {
  CollectedCount += count;
  if (RemainingCapacity() < 1) DestroySelf();
}

}  // namespace kelpo
