#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "foundation/ICoroutineManager.h"

namespace kelpo {

// Shows a number that counts up.
class NumberCounterAnimator {
 public:
  NumberCounterAnimator(ICoroutineManager& routines, std::function<void(const std::string&)> show)
      : _routines(routines), _tag(routines.NewCoroutineTag()), _show(std::move(show)) {}
  ~NumberCounterAnimator() { Dispose(); }
  NumberCounterAnimator(const NumberCounterAnimator&) = delete;
  NumberCounterAnimator& operator=(const NumberCounterAnimator&) = delete;

  // Replaces a count that is still running. Skips numbers where they would change too fast to be read.
  void Start(int fromValue, int toValue, float duration);
  void Dispose() { _routines.KillCoroutines(_tag); }

 private:
  ICoroutineManager& _routines;
  std::uint64_t _tag;
  std::function<void(const std::string&)> _show;
};

}  // namespace kelpo
