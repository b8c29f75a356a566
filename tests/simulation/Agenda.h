#pragma once

#include <functional>
#include <map>

#include "foundation/DateTime.h"

namespace kelpo {

// Calls functions at certain times, those of the same time in the order in which they were added.
class Agenda {
 public:
  void Add(DateTime time, std::function<void()> action) { _actions.emplace(time, std::move(action)); }
  void Run(DateTime now) {
    while (!_actions.empty() && _actions.begin()->first <= now) _actions.extract(_actions.begin()).mapped()();
  }
  void Clear() { _actions.clear(); }

 private:
  std::multimap<DateTime, std::function<void()>> _actions;
};

}  // namespace kelpo
