#include "scenarios/steps/BaseScenarioStep.h"

#include <stdexcept>
#include <utility>

#include "entities/Container.h"
#include "match/players/Player.h"

namespace kelpo {

void BaseScenarioStep::Reset() {
  OnFinished = nullptr;
  CurrentStep = ScenarioStepState::JustCreated;
}

void BaseScenarioStep::Finish() {
  CurrentStep = ScenarioStepState::Finished;
  if (const auto callback = std::exchange(OnFinished, nullptr)) callback();
}

void BaseScenarioStep::CheckIsNotRunning(const std::string& whatChanges) const {
  if (CurrentStep == ScenarioStepState::JustCreated) return;
  throw std::logic_error("Currently excpect, that " + whatChanges + " can't be changed at inprogress");
}

std::vector<Player*> BaseScenarioStep::FindHumans() const {
  std::vector<Player*> players = GetAll<Player>();
  std::erase_if(players, [](const Player* player) { return player->NetPlayerOwner() < 0; });
  return players;
}

Player* BaseScenarioStep::FindHuman() const {
  const std::vector<Player*> humans = FindHumans();
  return humans.empty() ? nullptr : humans.front();
}

void ActionStep::Start() {
  BaseScenarioStep::Start();
  Act();
  Finish();
}

void BaseScenarioGoal::Step() {
  if (CurrentStep == ScenarioStepState::InProgress && Condition()) Finish();
}

}  // namespace kelpo
