#pragma once

#include <cstddef>
#include <map>
#include <memory>

#include "client/fixtures/HeadlessClient.h"
#include "foundation/Vector2.h"
#include "simulation/MatchRules.h"

namespace kelpo {

class AntiCore;
class MatchWitness;
class PlayerView;

// Compares what a game shows with the world of the match that it has got from the server.
class DisplayRules {
 public:
  // The client has a display, and no match has begun yet.
  DisplayRules(const HeadlessClient& game, Complaint complain);

  void Check();  // call it after each frame

 private:
  void FindMatch();
  void CheckFigures();
  void Limit(const std::string& rule, const PlayerView& view, bool holds);
  void CheckBursts();
  void CheckItems();
  void CheckStage();
  std::size_t CountObjects() const;  // all but those of the screens

  const HeadlessClient& _game;
  const Complaint _complain;
  const std::size_t _objectsWithoutMatch;
  int _framesWithoutMatch = 0;
  std::weak_ptr<AntiCore> _match;    // the last one
  MatchWitness* _witness = nullptr;  // in its world; null: no match is running
  std::map<std::pair<std::string, const PlayerView*>, double> _since;  // when a figure began to look wrong
  std::map<const Entity*, Vector2> _bursts, _figures;                  // where they were in the last frame
};

}  // namespace kelpo
