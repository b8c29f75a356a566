#pragma once

#include <algorithm>
#include <deque>
#include <functional>
#include <memory>

#include "definitions/Configuration.h"
#include "entities/Interfaces.h"
#include "entities/Property.h"

namespace kelpo {

// Compares what a client predicted with what the server says of the same frame.
template <typename TState>
class PredictionResolver final : public Entity, public ISubEntity {
 public:
  using Predictions = std::deque<std::unique_ptr<const TState>>;

  // Called when the server's state of a frame is another one, with that and all that was predicted since. The
  // predictions are then forgotten.
  std::function<void(const TState& server, const Predictions& later)> OnMismatch;

  void ClientProcessCurrentStates(std::unique_ptr<const TState> newClientState, const TState& serverState) {
    _predictions.push_back(std::move(newClientState));
    if (_predictions.size() > std::size_t(2 * GlobalConfiguration::Shared().ServerFps))
      _predictions.pop_front();

    const auto sameFrame = std::ranges::find(_predictions, serverState.FrameIdx(),
                                             [](const auto& state) { return state->FrameIdx(); });
    if (sameFrame == _predictions.end() || (*sameFrame)->IsEqual(serverState)) return;
    _predictions.erase(_predictions.begin(), std::next(sameFrame));
    OnMismatch(serverState, std::exchange(_predictions, {}));
  }
  // What was predicted has nothing to do with what comes.
  void Forget() { _predictions.clear(); }

 private:
  Predictions _predictions;  // of two seconds, the oldest first
};

}  // namespace kelpo
