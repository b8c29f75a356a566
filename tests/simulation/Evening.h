#pragma once

#include <deque>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "foundation/fixtures/TestClock.h"
#include "reactive/Disposable.h"
#include "simulation/ActionRules.h"
#include "simulation/MatchRules.h"
#include "simulation/PlayersDevice.h"
#include "simulation/SimulatedServer.h"
#include "simulation/WorldHistory.h"
#include "support/TestLog.h"

namespace kelpo {

// Some people play on one server for some minutes, and much goes wrong. Everything runs in one thread, on a
// simulated clock, network and disk. The seed decides what happens and when, so a failure can be repeated.
class Evening {
 public:
  explicit Evening(int seed);

  void Run();

  // Describes the rules that were broken, and the last events before that. Empty if all was in order.
  std::string Faults() const;
  std::string Summary() const;  // what has happened, in numbers

 private:
  static constexpr TimeSpan ConnectionTimeout = 20s;  // when nothing gets through any more

  struct Fault {
    std::string Details;  // of the first time
    int Count = 0;
  };
  struct Trouble;
  static const std::vector<Trouble> Troubles;
  struct WatchedMatch {
    WatchedMatch(const MatchHost& match, const Complaint& complain)
        : Rules(match, complain), Actions(complain) {}
    MatchRules Rules;
    ActionRules Actions;
    WorldHistory History;
    Disposable Results;
  };

  DateTime Now() const { return _clock.Now(); }
  TimeSpan Between(TimeSpan from, TimeSpan to) { return kelpo::Between(_chance, from, to); }
  void Pass(TimeSpan time);
  void PassUntil(const std::function<bool()>& isReached, TimeSpan atMost);
  void Step();
  void AddToFingerprint(std::uint64_t number);
  void Note(const std::string& event);
  void Complain(const std::string& rule, const std::string& details);

  // What happens.
  void AddPerson();
  PlayersDevice& Open(Person& person);
  void Close(const PlayersDevice& device, TimeSpan after = {});
  void CauseTrouble();
  void KillServer();
  void RestartServer();
  void StartServerLater(std::function<void()> check);

  // What must hold.
  void WatchMatches();
  WatchedMatch& Watch(const MatchHost& match);
  void CheckGame(PlayersDevice& device);
  void CheckProgress();
  // All that the player has ever got. Unlike other rewards, it is neither spent nor expires.
  static int ExperienceOf(const UserProfileEntry& profile);
  void CheckPayments();
  void CheckLog();
  void CheckCalmEnd();
  void CheckMenu(const PlayersDevice& device);

  Rnd _chance;
  const bool _hasDisplay;  // the first player has one, in some evenings
  TestLog _log;
  TestClock _clock;
  MemoryNetwork _network;
  SimulatedServer _server;
  Agenda _agenda;
  DateTime _calmFrom{};  // the end of all troubles and their consequences
  std::deque<Person> _people;
  std::map<const Person*, std::pair<int, DateTime>> _lastResults;  // how many there were, and since when
  std::vector<std::shared_ptr<PlayersDevice>> _devices;
  std::map<const MatchHost*, std::unique_ptr<WatchedMatch>> _matches;
  std::map<std::int64_t, int> _experience;  // what each player must have got in all
  std::map<std::string, Fault> _faults;     // by rule
  std::string _lastEvents;                  // before the first fault
  std::uint64_t _fingerprint = 0;           // of all that happens: the same in each run with this seed
  int _matchCount = 0, _troubleCount = 0;
};

}  // namespace kelpo
