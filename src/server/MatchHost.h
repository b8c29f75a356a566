#pragma once

#include <algorithm>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "match/AntiCore.h"
#include "match/JoinMatch.h"
#include "protocol/MatchMessages.h"
#include "protocol/UserProfileEntry.h"
#include "reactive/CompositeDisposable.h"
#include "server/InputQueue.h"
#include "sessions/ServerGameSession.h"

namespace kelpo {

class GameServer;
class PlayerSession;
class Match;
class MatchResults;
class Player;

// Runs one match until its results are delivered.
class MatchHost {
 public:
  MatchHost(GameServer& server, std::span<const UserProfileEntry> players, int level);

  std::string ToString() const;
  DateTime Announced() const { return _announced; }
  int Level() const { return _level; }
  const AntiCore& World() const { return _world; }  // for tests and TryLevels
  bool Has(std::int64_t player) const;
  std::vector<std::int64_t> Players() const;  // without bots, but with those who have left

  // Builds the world of the match, before the first tick. This may happen on another thread while players
  // connect, leave and give up.
  void Build();

  // Queues what the player did in one tick. The first message only says that the client can show the match.
  void QueueInput(PlayerSession& client, const ReadyMsg& input);
  void OnPlayerAway(std::int64_t player);  // the player may return
  void GiveUp(std::int64_t player);        // the player leaves for good, without a reward

  // Call it if ticks were left out, as the players have gone on meanwhile: they may catch up.
  void SkipTicks(int count);
  // Computes a tick and sends its events to the players. Different matches may do this in parallel, as no
  // player is in two. `ticksBehind`: how many more are late and follow at once.
  void Tick(int ticksBehind = 0);
  void Announce();
  // If there are results, pays the players, who get the results when that is stored. Must not run in parallel
  // with anything else. Returns true if there were results.
  bool DeliverResults();
  // Ends the match as if its time was up, and delivers the results. There are none if it hasn't begun.
  bool Finish();
  void End();  // without results; the players return to the menu
  bool IsOver() const { return _session.IsStopped(); }

 private:
  struct Seat {
    UserProfileEntry Account;
    class Player* Player = nullptr;
    enum {
      IsAway,       // but may come or return
      AwaitsState,  // can show the match, and gets its state in the next tick
      HasState,     // and gets all events
      HasGivenUp,   // has left for good, without a reward
    } Client = IsAway;
    bool IsModerator = false;
    InputQueue Inputs{};
    int Refused = 0;  // how many of the player's events were refused

    bool IsBot() const { return Account.Id < 0; }
    bool Stays() const { return !IsBot() && Client != HasGivenUp; }  // a player, even if away now
    NetId Id() const { return NetIdOf(Account.Id); }
  };
  bool HasBegun() const;
  bool HaveAllGivenUp() const;
  bool HasConnectedPlayer() const { return std::ranges::count(_seats, Seat::HasState, &Seat::Client) > 0; }
  Seat* SeatOf(std::int64_t player);
  void SendAwaitedState(Seat& seat);
  void StartWhenReady();
  void ApplyInputs(Seat& seat, int ticksBehind);
  void SendEvents();
  void Pay(const Seat& seat, std::shared_ptr<MatchResultsResponse> results);

  GameServer& _server;
  const int _level;
  DateTime _announced;
  AntiCore _world{0};
  ServerGameSession _session;
  class Match* _match = nullptr;
  CompositeDisposable _subscriptions;
  std::vector<Seat> _seats;
  std::optional<MatchResultsResponse> _results;
};

}  // namespace kelpo
