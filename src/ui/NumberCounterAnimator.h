#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "foundation/ICoroutineManager.h"

namespace kelpo {

// Counts a number up before the player's eyes.
class NumberCounterAnimator {
 public:
  NumberCounterAnimator(ICoroutineManager& routines, std::function<void(const std::string&)> show)
      : _routines(routines), _tag(routines.NewCoroutineTag()), _show(std::move(show)) {}
  ~NumberCounterAnimator() { Dispose(); }
  NumberCounterAnimator(const NumberCounterAnimator&) = delete;
  NumberCounterAnimator& operator=(const NumberCounterAnimator&) = delete;

  // In place of a count that goes on. It shows no more numbers than eyes can follow.
  void Start(int fromValue, int toValue, float duration);
  void Dispose() { _routines.KillCoroutines(_tag); }

 private:
  ICoroutineManager& _routines;
  std::uint64_t _tag;
  std::function<void(const std::string&)> _show;
};

}  // namespace kelpo
