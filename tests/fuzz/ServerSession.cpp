#include <cstdlib>

#include "definitions/LevelDef.h"
#include "definitions/fixtures/PlayableSet.h"
#include "foundation/LogManager.h"
#include "match/level/Match.h"
#include "match/players/Player.h"
#include "sessions/fixtures/OnlineMatch.h"

using namespace kelpo;

namespace {

constexpr int ClientId = 5;

// Formats every line and discards it.
class DiscardingLog final : public ILogger, public ILoggerProvider {
 public:
  ILogger& GetLogger(const TypeDescriptor&) override { return *this; }
  bool IsEnabled(LogLevel) const override { return true; }
  void Log(const LogEntry& entry) override { entry.Text.Format(); }
};

// Uses a level without objects, which is created fast.
void Prepare() {
  static DiscardingLog log;
  LogManager::Initialize(log);
  TestMatch();
  static const ChangedPlayableSet definitions([](DefinitionsDto& it) {
    it.LevelDefs[0].Objects = Empty;
    it.LevelDefs[0].MatchStartCountdownInSeconds = 0;
    it.EnemySettingsDefs[0].MaxEnemies = it.EnemySettingsDefs[0].WaveCount = 4;
  });
}

}  // namespace

// The match must go on whatever a client sends, and a player who joins afterwards must get its correct state.
// The input is a list of events, each after its length; a length of 0 runs a tick.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  [[maybe_unused]] static const bool isReady = (Prepare(), true);
  OnlineMatch online;
  online.Server.Domain.RndSeed = 1;  // the same every time
  Match& match = online.Server.Add<Match>([](Match& it) { it.LocationId = 1; });
  for (const int id : {ClientId, 6}) online.Server.Join(id).SpawnAt({float(id), 0});
  match.StartMatch();
  online.Tick();

  List<Bytes> events = Empty;
  const auto tick = [&] {
    online.Session.ApplyEventsFromClient(std::exchange(events, Empty), ClientId);
    online.Tick();
  };
  for (std::span left(data, size); !left.empty();) {
    const std::size_t length = std::min<std::size_t>(left[0], left.size() - 1);
    const std::span event = left.subspan(1, length);
    left = left.subspan(1 + length);
    length == 0 ? tick() : events.push_back(Bytes(event.begin(), event.end()));
  }
  tick();

  OnlineMatch::Client& newcomer = online.Join(7);
  online.SendState(newcomer);
  if (!online.DifferenceTo(newcomer).empty()) std::abort();
  return 0;
}
