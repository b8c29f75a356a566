#pragma once

#include <algorithm>
#include <deque>
#include <optional>
#include <span>
#include <vector>

#include "match/AntiCore.h"
#include "protocol/MatchMessages.h"
#include "protocol/UserProfileEntry.h"
#include "reactive/CompositeDisposable.h"
#include "sessions/ServerGameSession.h"

namespace kelpo {

class GameServer;
class Guest;
class Match;
class MatchResults;
class Player;

// One match, from its announcement to its results. Its world is built in the first tick.
class MatchHost {
 public:
  MatchHost(GameServer& server, std::span<const UserProfileEntry> players, int level);

  std::string ToString() const;
  DateTime Announced() const { return _announced; }
  int Level() const { return _level; }
  const AntiCore& World() const { return _world; }  // for those who look on
  bool Has(std::int64_t player) const;

  // What a player did since the last time. The first he sends says that he can see the match now.
  void Play(Guest& guest, const ReadyMsg& input);
  void OnAway(std::int64_t player);  // his place is kept
  void GiveUp(std::int64_t player);  // for good, and without a reward

  // Thinks, and tells its players what happened. Matches may do this side by side, as nobody is in two.
  void Tick();
  void Announce();
  // Pays and tells the results, once there are some: this needs the server for itself. True when it has paid.
  bool Deliver();
  bool Finish();  // as if its time was up, and delivers; what nobody plays yet just ends
  void End();     // without results: its players are back in the menu
  bool IsOver() const { return _session.IsStopped(); }
  bool IsAbandoned() const;

 private:
  struct Seat {
    UserProfileEntry Account;
    class Player* Player = nullptr;
    bool IsComing = false;  // he can see the match from the next tick on
    bool IsIn = false;      // he knows the state, and hears of all that happens
    bool HasGivenUp = false;
    bool IsModerator = false;
    std::deque<List<Bytes>> Inputs{};  // each of them moves him by a step
    int Steps = 0;                     // that he may take now
    int Refused = 0;                   // of what he sent

    bool IsBot() const { return Account.Id < 0; }
  };
  bool HasBegun() const;
  bool IsSeen() const { return std::ranges::any_of(_seats, &Seat::IsIn); }
  Seat* SeatOf(std::int64_t player);
  void Build();
  void LetIn(Seat& seat);
  void StartWhenReady();
  void ApplyInputs(Seat& seat);
  void TellWhatHappened();
  bool Pay(const List<MatchResultDto>& results);

  GameServer& _server;
  const int _level;
  DateTime _announced;
  AntiCore _world{0};
  ServerGameSession _session{_world};
  class Match* _match = nullptr;
  CompositeDisposable _ended;
  std::vector<Seat> _seats;
  std::optional<MatchResultsResponse> _results;
};

}  // namespace kelpo
