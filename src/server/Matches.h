#pragma once

#include <algorithm>
#include <future>
#include <memory>
#include <unordered_map>
#include <vector>

#include "machine/Worker.h"
#include "server/MatchHost.h"

namespace kelpo {

// All running matches. Calls their ticks on time.
class Matches {
 public:
  // `threads` help to compute ticks. `buildsInBackground`: the matches go on while the world of a new one is
  // built.
  Matches(GameServer& server, int threads, bool buildsInBackground)
      : _server(server),
        _threads(threads),
        _builder(buildsInBackground ? 1 : 0),
        _cleaner(std::min(threads, 1)) {}

  void Begin(std::span<const UserProfileEntry> players, int level);  // announced when its world is built
  MatchHost* FindByPlayer(std::int64_t player) const;                // null: not in a match
  // Runs the ticks that are due, several matches at once. When all are done, delivers the results of those
  // that have ended.
  void Update();
  void Close();  // ends all matches with their current results; no more can begin
  TimeSpan UntilNextTick() const;

 private:
  struct Running {
    std::unique_ptr<MatchHost> Match;
    DateTime NextTick;
    std::future<void> World{};  // valid until it is built, and the first tick begins
    bool IsAnnounced = false;
  };

  std::vector<Running*> FindDue(DateTime now);
  static void RunTicks(Running& running, DateTime now);
  // Runs `work`. If it throws, only this match ends.
  template <typename TWork>
  void Try(Running& running, TWork work);
  void Announce(Running& running);
  void RemoveEnded();
  void WarnIfOverloaded();

  GameServer& _server;
  std::vector<Running> _running;
  std::unordered_map<std::int64_t, MatchHost*> _lastMatchOf;  // by player
  bool _isClosed = false;
  DateTime _nextWarning;
  Worker _threads;  // besides the loop's thread
  Worker _builder;  // builds the worlds of new matches: each takes as long as 20 ticks
  Worker _cleaner;  // frees ended matches: each takes milliseconds, which would delay the others
};

}  // namespace kelpo
