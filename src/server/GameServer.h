#pragma once

#include <algorithm>
#include <filesystem>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <thread>
#include <unordered_map>

#include "machine/TcpServer.h"
#include "server/Economy.h"
#include "server/LimitPerAddress.h"
#include "server/MatchQueue.h"
#include "server/Matches.h"
#include "server/PlayerSession.h"
#include "server/ProfileStore.h"
#include "server/Schedule.h"

namespace kelpo {

// The game server: accounts, menus, the queue and matches. All of it runs on one thread without locks, except
// that worker threads build matches, help with their ticks and free ended ones, and that one stores the
// profiles. The definitions and the configuration must be set before it is created.
class GameServer final : private ITcpServerListener {
 public:
  struct Options {
    std::string Address = "127.0.0.1";
    int Port = 0;  // 0: any free one
    std::filesystem::path DataFolder;
    UserRoleCode Role{};  // of new players
    // How many threads help to compute the ticks of matches. 0: everything happens in the thread that calls
    // Run, in the same order every time.
    int Threads = std::max(1, int(std::thread::hardware_concurrency()) - 1);
    // Whether matches go on while the world of a new one is built. It then begins some milliseconds later by
    // the system's time, so tests on a clock of their own leave this off.
    bool BuildsInBackground = false;
  };

  // Everything that takes a while is measured by `clock`, which must never jump. `wallClock` tells dates,
  // such as the day of the schedule, and may be set at any moment.
  GameServer(const Options& options, const MakeTcpServer& makeServer, const IClock& clock,
             const IClock& wallClock);
  GameServer(const Options& options, const MakeTcpServer& makeServer, const IClock& clock)
      : GameServer(options, makeServer, clock, clock) {}
  ~GameServer() override;

  int Port() const { return _network->Port(); }
  void Run(TimeSpan atMost);  // one round of the loop

  // Ends all running matches with their current results, pays the players, and refuses new connections.
  // HasClosed() returns true a moment later, when clients have had time to receive the results.
  void Close();
  bool HasClosed() const { return Clock.Now() >= _closesAt; }

  // For the server's own classes.
  const IClock& Clock;
  const IClock& WallClock;
  class Economy Economy;  // for changes of profiles, so only the store's thread uses it
  ProfileStore Store;
  class Schedule Schedule;
  MatchQueue Queue{*this};
  class Matches Matches;
  LimitPerAddress Registrations{Clock, 5s};  // each takes disk space for good
  // Matches go on without their players. So without this limit, someone with many accounts could fill the
  // memory with matches. 1,000 players who play match after match stay within it.
  LimitPerAddress QueueEntries{Clock, 180ms};

  UserRoleCode RoleOfNewPlayers() const { return _role; }
  // An id for a player who may register. If the player leaves without doing so, the next one gets the same
  // id: a match has only 32 bits for it.
  std::int64_t NewUserId();
  void OnLoggedIn(PlayerSession& session);
  // Closes an earlier connection of the same player. Returns true if a change is still under way there.
  bool CloseEarlierConnection(std::int64_t player);
  PlayerSession* Find(std::int64_t player) const;  // null: not connected
  // Returns true if a connected player meets the condition.
  bool HasPlayer(const std::function<bool(const PlayerSession&)>& condition) const;
  // Changes and stores a profile. Its player, if connected, has the new one when `done` is called.
  void ChangeProfile(std::int64_t player, ProfileStore::Change change, ProfileStore::Callback done,
                     ProfileStore::IfDiskIsFull ifDiskIsFull = {});
  // Does nothing for bots and for players who aren't connected.
  void Send(std::int64_t player, PlayerMessage& message);
  void SendToAll(PlayerMessage&& message);
  // Runs `work` unless the connection has ended. If it throws, closes this connection; all others go on.
  void TryIfConnected(int connection, const std::function<void()>& work);

 private:
  void OnConnected(int connection) override;
  void OnReceived(int connection, std::span<const std::byte> bytes) override;
  void OnDisconnected(int connection) override;

  template <typename TWork>
  void Try(int connection, TWork work);
  void RunPeriodicWork();
  void FollowWallClock();

  const UserRoleCode _role;
  std::map<int, std::unique_ptr<PlayerSession>> _sessions;    // by connection
  std::map<std::string, int> _connectionCounts;               // by address
  std::unordered_map<std::int64_t, PlayerSession*> _players;  // those who are logged in
  std::set<std::int64_t> _unusedIds;
  std::unique_ptr<ITcpServer> _network;
  DateTime _lastPeriodicWork;
  DateTime _lastCopy = Clock.Now();
  DateTime _closesAt = LastDateTime;
  ScheduleLocationS2C _today = Schedule.Today();
  TimeSpan _wallClockAhead = WallClock.Now() - Clock.Now();
};

}  // namespace kelpo
