#include "server/Matches.h"

#include <fmt/format.h>

#include <algorithm>

#include "definitions/Configuration.h"
#include "foundation/LogManager.h"
#include "server/GameServer.h"

namespace kelpo {
namespace {

TimeSpan Frame() { return std::chrono::milliseconds(GlobalConfiguration::Shared().FpsDelta()); }

}  // namespace

void Matches::Begin(const std::vector<UserProfileEntry>& players, int level) {
  _running.push_back({std::make_unique<MatchHost>(_server, players, level), _server.Clock.Now() + Frame()});
  Info(LogOf<Matches>(), fmt::format("A match in level {}, {} run", level, _running.size()));
  StartMatchResponse announcement;
  announcement.Descriptor = "";
  for (const UserProfileEntry& player : players) _server.Send(player.Id, announcement);
}

MatchHost* Matches::Of(std::int64_t player) const {
  for (const Running& running : _running) {
    if (running.Match->Has(player) && !running.Match->IsOver()) return running.Match.get();
  }
  return nullptr;
}

// A tick that comes late is made up for, unless the server was asleep.
void Matches::Update() {
  const DateTime now = _server.Clock.Now();
  for (Running& running : _running) {
    if (now - running.NextTick > 1s) running.NextTick = now;
    for (; running.NextTick <= now && !running.Match->IsOver(); running.NextTick += Frame())
      running.Match->Tick();
  }
  std::erase_if(_running, [](const Running& running) { return running.Match->IsOver(); });
}

TimeSpan Matches::UntilNextTick() const {
  TimeSpan shortest = 100ms;
  for (const Running& running : _running)
    shortest = std::min(shortest, running.NextTick - _server.Clock.Now());
  return std::max(shortest, TimeSpan::zero());
}

}  // namespace kelpo
