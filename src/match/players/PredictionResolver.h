#pragma once

#include <algorithm>
#include <deque>
#include <functional>
#include <memory>

#include "definitions/Configuration.h"
#include "entities/Interfaces.h"
#include "entities/Property.h"

namespace kelpo {

// Compares a client's predictions with the server's states of the same frames.
template <typename TState>
class PredictionResolver final : public Entity, public ISubEntity {
 public:
  using Predictions = std::deque<std::unique_ptr<const TState>>;

  // Called if the server's state of a frame differs from the prediction. Gets that state and all predictions
  // since the last one that was right, which are then discarded.
  std::function<void(const TState& server, const Predictions& predictions)> OnMismatch;

  void ClientProcessCurrentStates(std::unique_ptr<const TState> newClientState, const TState& serverState) {
    _predictions.push_back(std::move(newClientState));
    if (_predictions.size() > std::size_t(2 * GlobalConfiguration::Shared().ServerFps))
      _predictions.pop_front();

    const auto sameFrame = std::ranges::find(_predictions, serverState.FrameIdx(),
                                             [](const auto& state) { return state->FrameIdx(); });
    if (sameFrame == _predictions.end()) return;
    if ((*sameFrame)->IsEqual(serverState)) {
      _predictions.erase(_predictions.begin(), sameFrame);
    } else {
      OnMismatch(serverState, std::exchange(_predictions, {}));
    }
  }
  // Discards all predictions. Needed when the player spawns, and while they can't act.
  void Clear() { _predictions.clear(); }

 private:
  Predictions _predictions;  // of the last two seconds, the oldest first
};

}  // namespace kelpo
