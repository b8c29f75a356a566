#pragma once

#include <algorithm>
#include <functional>
#include <utility>
#include <vector>

namespace kelpo {

// What a bot does in a step. Apply calls the decisions until one returns true, and then all other actions.
class Sequence {
 public:
  void AddConditional(std::function<bool()> decides) { _sequenceConditional.push_back(std::move(decides)); }
  void AddAlways(std::function<void()> action) { _sequenceAlways.push_back(std::move(action)); }

  void Apply() const {
    std::ranges::any_of(_sequenceConditional, [](const auto& decides) { return decides(); });
    for (const auto& action : _sequenceAlways) action();
  }
  void Clear() { *this = {}; }

 private:
  std::vector<std::function<bool()>> _sequenceConditional;
  std::vector<std::function<void()>> _sequenceAlways;
};

}  // namespace kelpo
