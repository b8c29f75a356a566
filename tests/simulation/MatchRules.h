#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>

#include "foundation/Rect.h"
#include "foundation/TimeSpan.h"
#include "foundation/Vector2.h"

namespace kelpo {

class Enemy;
class Entity;
class MatchHost;
class MatchResults;
class Pickup;
class Player;

using Complaint = std::function<void(const std::string& rule, const std::string& details)>;

// What must always hold in a match on the server.
class MatchRules {
 public:
  MatchRules(const MatchHost& match, Complaint complain);

  void Check();  // call it after each tick
  void CheckResults(const MatchResults& results);

 private:
  void ReadLog();
  void CheckScores();
  void CheckPlayer(const Player& player);
  void CheckEnemy(const Enemy& enemy);
  void CheckThings();
  bool MustGet(const Player& player, const Pickup& thing) const;  // with the player's next input
  void CheckEffects();

  Rect Field() const;  // the area of the arena
  void Expect(bool holds, const std::string& rule);
  // Complains if the condition holds for more than this time without interruption.
  void Limit(const std::string& rule, const void* about, bool holds, TimeSpan atMost);

  const MatchHost& _match;
  const Complaint _complain;
  TimeSpan _now{-1};
  int _lastEvent = 0;
  std::map<int, int> _points, _kills;           // by player
  std::map<const Entity*, Vector2> _positions;  // of the players, when they shoot
  std::map<const Entity*, TimeSpan> _inputs;    // when the latest one of each player was applied
  std::set<const void*> _killed;                // enemies in their present life
  std::map<std::pair<std::string, const void*>, TimeSpan> _since;
};

}  // namespace kelpo
