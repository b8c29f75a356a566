#include "scenarios/LinerScenarioStateMachine.h"

#include <stdexcept>
#include <utility>

namespace kelpo {

void LinerScenarioStateMachine::Start(std::function<void()> onFinished) {
  if (_current > 0 || _onFinished) throw std::logic_error("Scenario already running");
  if (_entries.empty()) throw std::logic_error("Scenario wasn't record");
  if (!onFinished) throw std::invalid_argument("On finished callback can't be null");
  _onFinished = std::move(onFinished);
  Activate();
}

void LinerScenarioStateMachine::Activate() {
  const Entry& entry = _entries[_current];
  entry.SetUp();
  entry.Step->OnFinished = [this] { Continue(); };
  entry.Step->Start();
}

void LinerScenarioStateMachine::Continue() {
  _entries[_current].Step->Reset();
  if (++_current < _entries.size()) return Activate();
  std::exchange(_onFinished, nullptr)();  // may destroy this object
}

}  // namespace kelpo
