#include "server/Matches.h"

#include <fmt/format.h>

#include <algorithm>
#include <exception>
#include <utility>

#include "definitions/Configuration.h"
#include "foundation/LogManager.h"
#include "server/GameServer.h"

namespace kelpo {
namespace {

constexpr TimeSpan MaxDelay = 1s;  // matches that are later skip ticks
// On an overloaded server, each match would catch up for a second, and nobody's requests were answered
// meanwhile.
constexpr int MaxTicksAtOnce = 4;

TimeSpan Frame() { return std::chrono::milliseconds(GlobalConfiguration::Shared().FpsDelta()); }

}  // namespace

void Matches::Begin(std::span<const UserProfileEntry> players, int level) {
  if (_isClosed) return;
  _running.push_back({std::make_unique<MatchHost>(_server, players, level), _server.Clock.Now()});
  _running.back().World = _builder.Do([match = _running.back().Match.get()] { match->Build(); });
  for (const UserProfileEntry& player : players) {
    if (player.Id > 0) _lastMatchOf[player.Id] = _running.back().Match.get();  // bots have negative ids
  }
}

template <typename TWork>
void Matches::Try(Running& running, TWork work) {
  try {
    work();
  } catch (const std::exception& error) {
    Error(LogOf<Matches>(), running.IsAnnounced ? "A match failed and has ended." : "A match couldn't start.",
          error);
    running.Match->End();
  }
}

void Matches::Announce(Running& running) {
  running.IsAnnounced = true;
  running.Match->Announce();
  Info(LogOf<Matches>(), fmt::format("Started a {}; {} running", running.Match->ToString(), _running.size()));
}

MatchHost* Matches::FindByPlayer(std::int64_t player) const {
  const auto last = _lastMatchOf.find(player);
  const bool isInIt = last != _lastMatchOf.end() && last->second->Has(player) && !last->second->IsOver();
  return isInIt ? last->second : nullptr;
}

void Matches::Update() {
  const DateTime now = _server.Clock.Now();
  const std::vector<Running*> due = FindDue(now);
  std::vector<std::exception_ptr> errors(due.size());
  _threads.DoAll(due.size(), [&](std::size_t i) {
    try {
      RunTicks(*due[i], now);
    } catch (...) {
      errors[i] = std::current_exception();
    }
  });

  bool hasOneEnded = false;
  for (std::size_t i = 0; i < due.size(); ++i) {
    Running& running = *due[i];
    if (errors[i]) Try(running, [&] { std::rethrow_exception(errors[i]); });
    Try(running, [&] {
      if (!running.IsAnnounced && !running.Match->IsOver()) Announce(running);
      running.Match->DeliverResults();
    });
    hasOneEnded |= running.Match->IsOver();
  }
  if (hasOneEnded) RemoveEnded();
  WarnIfOverloaded();
}

// After a pause of the server, a match skips whole ticks and keeps its own offset. Otherwise all matches
// would be due at the same moment from then on.
std::vector<Matches::Running*> Matches::FindDue(DateTime now) {
  std::vector<Running*> due;
  for (Running& running : _running) {
    if (running.World.valid() && running.World.wait_for(0s) != std::future_status::ready) {
      running.NextTick = now + 5ms;  // looks again then
    } else if (now - running.NextTick > MaxDelay) {
      const auto skipped = (now - running.NextTick) / Frame();
      running.NextTick += skipped * Frame();
      running.Match->SkipTicks(int(skipped));
    }
    if (running.NextTick <= now) due.push_back(&running);
  }
  return due;
}

void Matches::RunTicks(Running& running, DateTime now) {
  if (running.World.valid()) running.World.get();  // throws if it couldn't be built
  for (int tick = 0; tick < MaxTicksAtOnce && running.NextTick <= now && !running.Match->IsOver(); ++tick) {
    running.Match->Tick(int((now - running.NextTick) / Frame()));
    running.NextTick += Frame();
  }
}

void Matches::WarnIfOverloaded() {
  const DateTime now = _server.Clock.Now();
  TimeSpan delay{};
  for (const Running& running : _running) delay = std::max(delay, now - running.NextTick);
  if (delay <= MaxDelay || now < _nextWarning) return;
  _nextWarning = now + 1min;
  Warn(
      LogOf<Matches>(),
      fmt::format("This machine is too slow for its matches, or busy with other programs: {} are running, up "
                  "to {:.1f} s late, and players see them jump",
                  _running.size(), delay / std::chrono::duration<double>(1)));
}

void Matches::RemoveEnded() {
  std::erase_if(_lastMatchOf, [](const auto& last) { return last.second->IsOver(); });
  const auto ended =
      std::ranges::stable_partition(_running, [](const Running& it) { return !it.Match->IsOver(); });
  for (Running& running : ended) {
    if (running.IsAnnounced) {
      const MatchHost& match = *running.Match;
      const auto lasted = std::chrono::floor<std::chrono::seconds>(_server.Clock.Now() - match.Announced());
      Info(LogOf<Matches>(), fmt::format("A {} ended after {} s; {} running", match.ToString(),
                                         lasted.count(), _running.size() - ended.size()));
    }
    _cleaner.Do([match = std::shared_ptr(std::move(running.Match))]() mutable { match.reset(); });
  }
  _running.erase(ended.begin(), ended.end());
}

void Matches::Close() {
  if (std::exchange(_isClosed, true) || _running.empty()) return;
  int paid = 0;
  for (Running& running : _running) {
    if (running.World.valid()) running.World.wait();
    Try(running, [&] { paid += running.Match->Finish(); });
  }
  Info(LogOf<Matches>(),
       fmt::format("Matches ended early: {}. Their players get what they have earned", paid));
  RemoveEnded();
}

TimeSpan Matches::UntilNextTick() const {
  const DateTime now = _server.Clock.Now();
  TimeSpan shortest = 100ms;
  for (const Running& running : _running) shortest = std::min(shortest, running.NextTick - now);
  return std::max(shortest, TimeSpan::zero());
}

}  // namespace kelpo
