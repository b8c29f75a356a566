#pragma once

#include <map>
#include <set>

#include "match/players/Input.h"
#include "simulation/MatchRules.h"

namespace kelpo {

class World;

// Compares the shots and perks that players have seen on their own screens with those that the server makes.
class ActionRules {
 public:
  explicit ActionRules(Complaint complain) : _complain(std::move(complain)) {}

  void OnServerTick(const World& server);
  // Call it after each frame of a client. `isDisturbed`: messages may have come so late that the server has
  // put several of the player's ticks into one.
  void OnClientFrame(const World& client, bool isDisturbed);

 private:
  // What a participant has done, by the number of the client's tick.
  struct Actions {
    int Tick = 0;                // the latest that the server has computed
    std::set<int> Shots, Casts;  // made by the server
    std::set<int> Blocked;       // the character couldn't act on the server
    std::set<int> Expected;      // shots that the player has seen, and that the server must make
    int Seen = 0;                // the client's latest tick
    int LastEvent = 0;           // of the client's log
  };

  const Complaint _complain;
  std::map<int, Actions> _players;  // by id
  int _lastEvent = 0;
};

}  // namespace kelpo
