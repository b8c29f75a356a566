#include "ui/NumberCounterAnimator.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace kelpo {

namespace {

// `show` may destroy the animator, so this doesn't use its members.
Coroutine Count(std::function<void(const std::string&)> show, int value, int toValue, float duration) {
  constexpr float MinUpdateInterval = 0.03f;
  const double count = static_cast<double>(toValue) - value;
  const double each = duration / count;
  const double increment = each < MinUpdateInterval ? std::ceil(MinUpdateInterval / each) : 1;
  show(std::to_string(value));
  while (value < toValue) {
    co_yield static_cast<float>(each * increment);
    value = static_cast<int>(std::min(value + increment, static_cast<double>(toValue)));
    show(std::to_string(value));
  }
}

}  // namespace

void NumberCounterAnimator::Start(int fromValue, int toValue, float duration) {
  if (toValue < fromValue) throw std::invalid_argument("fromValue cannot be greater than toValue");
  Dispose();
  _routines.RunCoroutine(Count(_show, duration > 0 ? fromValue : toValue, toValue, duration), _tag);
}

}  // namespace kelpo
