#pragma once

#include <algorithm>
#include <memory>
#include <thread>
#include <unordered_map>
#include <vector>

#include "engine/machine/Worker.h"
#include "server/MatchHost.h"

namespace kelpo {

// All matches that are being played, each with its ticks in time.
class Matches {
 public:
  explicit Matches(GameServer& server) : _server(server) {}

  void Begin(std::span<const UserProfileEntry> players, int level);  // and announces it once it is built
  MatchHost* Of(std::int64_t player) const;                          // null: he has none
  void Update();
  void EndAbandoned();
  void Close();  // all end as they stand, and there will be no others
  TimeSpan UntilNextTick() const;

 private:
  struct Running {
    std::unique_ptr<MatchHost> Match;
    DateTime NextTick;
    bool IsAnnounced = false;
  };

  // What goes wrong in a match ends that match alone.
  template <typename TWork>
  void Try(Running& running, TWork work);
  void Announce(Running& running);
  void RemoveEnded();

  GameServer& _server;
  std::vector<Running> _running;
  std::unordered_map<std::int64_t, MatchHost*> _lastOf;  // by player
  bool _isClosed = false;
  Worker _threads{std::max(1, int(std::thread::hardware_concurrency()))};
};

}  // namespace kelpo
