#include "ui/Tween.h"

#include <algorithm>

namespace kelpo {

void Tween::Play() {
  ++_state->Round;
  _state->Routines.RunCoroutine(Run(_state), 0);
}

void Tween::Stop() {
  const auto state = _state;
  ++state->Round;
  if (state->OnDone) state->OnDone();
}

Coroutine Tween::Run(std::shared_ptr<State> state) {
  const int round = state->Round;
  if (state->OnStart) state->OnStart();
  for (float time = 0; time < state->Duration;) {
    co_yield 0.0f;
    if (state->Round != round) co_return;
    time += state->Routines.LastDeltaTime();
    if (state->OnUpdate) state->OnUpdate(std::min(time / state->Duration, 1.0f));
    if (state->Round != round) co_return;
  }
  if (state->OnDone) state->OnDone();
}

}  // namespace kelpo
