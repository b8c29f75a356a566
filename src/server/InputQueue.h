#pragma once

#include <algorithm>
#include <deque>
#include <utility>
#include <vector>

#include "protocol/Nullable.h"

namespace kelpo {

// What a player did in each tick of their game, until the match applies it: usually one input per tick. After
// a delay, the player may catch up by several inputs in one tick. If even more are waiting, they are merged
// into one: otherwise all later actions would be delayed.
class InputQueue {
 public:
  void Add(List<Bytes> input) { _inputs.push_back(std::move(input)); }
  void Clear() { _inputs.clear(); }

  // Call it if the match left out ticks: the player may catch up by as many inputs.
  void SkipTicks(int count) { _allowed += count; }

  // Returns the inputs to apply in this tick. `ticksBehind`: how many late ticks follow this one at once.
  std::vector<List<Bytes>> Take(int ticksBehind) {
    ++_allowed;
    while (_inputs.size() > std::size_t(_allowed + ticksBehind) + MaxWaiting) MergeFirstTwo();
    std::vector<List<Bytes>> taken;
    for (; _allowed > 0 && !_inputs.empty(); --_allowed) taken.push_back(TakeFirst());
    _allowed = std::min(_allowed, MaxSaved);
    return taken;
  }

 private:
  static constexpr std::size_t MaxWaiting = 1;  // how many inputs may be left after a tick
  static constexpr int MaxSaved = 20;           // how many ticks without input the player can make up for

  List<Bytes> TakeFirst() {
    List<Bytes> first = std::move(_inputs.front());
    _inputs.pop_front();
    return first;
  }
  void MergeFirstTwo() {
    const List<Bytes> first = TakeFirst();
    _inputs.front().insert(_inputs.front().begin(), first.begin(), first.end());
  }

  std::deque<List<Bytes>> _inputs;
  int _allowed = 0;  // how many inputs may be applied now
};

}  // namespace kelpo
