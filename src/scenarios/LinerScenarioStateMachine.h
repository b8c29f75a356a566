#pragma once

#include <concepts>
#include <functional>
#include <map>
#include <memory>
#include <typeinfo>
#include <vector>

#include "entities/Container.h"
#include "scenarios/steps/BaseScenarioStep.h"

namespace kelpo {

// Runs the entries of a script, one after the other.
//
//     script.Add<HintScenarioStep>([](auto& hint) { hint.SetUpToShow("HELLO", true); });
//     script.Add<DelayScenarioStep>([](auto& delay) { delay.SetupTargetDelay(1s); });
//     script.Start([] { ... });
//
// All entries of one class share a step object, which is set up again for each of them. What an entry doesn't
// set keeps the value of the previous entry, unless Reset clears it.
class LinerScenarioStateMachine {
 public:
  // Steps that are entities are created in this world.
  explicit LinerScenarioStateMachine(Container* world = nullptr) : _world(world) {}

  template <std::derived_from<IScenarioStep> TStep>
  void Add(std::function<void(TStep&)> setUp = nullptr) {
    TStep& step = StepOf<TStep>();
    _entries.push_back({&step, [&step, setUp = std::move(setUp)] {
                          if (setUp) setUp(step);
                        }});
  }

  // Call this only once. The first entries may already be finished when it returns.
  void Start(std::function<void()> onFinished);

  // The step objects, one of each class, in the order of their first entries.
  const std::vector<IScenarioStep*>& Steps() const { return _steps; }

 private:
  struct Entry {
    IScenarioStep* Step;
    std::function<void()> SetUp;
  };

  template <typename TStep>
  TStep& StepOf();
  void Activate();
  void Continue();

  Container* _world;
  std::vector<IScenarioStep*> _steps;
  std::vector<std::unique_ptr<IScenarioStep>> _ownSteps;  // those that aren't entities
  std::vector<Entry> _entries;
  std::size_t _current = 0;
  std::function<void()> _onFinished;
};

template <typename TStep>
TStep& LinerScenarioStateMachine::StepOf() {
  for (IScenarioStep* step : _steps) {
    if (typeid(*step) == typeid(TStep)) return dynamic_cast<TStep&>(*step);  // not a subclass
  }
  TStep* created = nullptr;
  if constexpr (std::derived_from<TStep, Entity>) {
    created = &_world->Create<TStep>();
  } else {
    created = static_cast<TStep*>(_ownSteps.emplace_back(std::make_unique<TStep>()).get());
  }
  _steps.push_back(created);
  return *created;
}

}  // namespace kelpo
