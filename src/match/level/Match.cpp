#include "match/level/Match.h"

#include "definitions/BaseDataFacade.h"
#include "definitions/CommonSettings.h"
#include "definitions/LevelDef.h"
#include "entities/Container.h"
#include "entities/ListenerContext.h"
#include "foundation/LogManager.h"
#include "foundation/Rnd.h"
#include "match/level/ActivityTracker.h"
#include "match/level/Arena.h"
#include "match/level/BaseMatchScenario.h"
#include "match/level/MatchResults.h"
#include "match/players/PlayerScores.h"
#include "match/players/Profile.h"
#include "match/players/ProfileData.h"
#include "protocol/ResourceType.h"

namespace kelpo {
namespace {

IntegerInterval ExperienceFor(int place, const LevelDef& level) {
  const auto& multipliers = BaseDataFacade::Instance().CommonSettings->PlaceMultipliers;
  const auto found = std::ranges::find(multipliers, place, &CommonSettings::PlaceMultiplier::Place);
  if (found == multipliers.end()) return {};
  return *level.MatchRewards->Experience * double(found->Multiplier);
}

}  // namespace

const LevelDef& Match::LevelDef() const { return BaseDataFacade::Instance().LevelDefs[LocationId]; }

const EnemySettings& Match::EnemySettings() const {
  return BaseDataFacade::Instance().EnemySettingsDefs[LocationId];
}

Timer* Match::PlayTimer() const { return Scenario == nullptr ? nullptr : Scenario->MatchTimer(); }

void Match::OnStart() {
  ActivityTracker = &Create<kelpo::ActivityTracker>();
  Arena = &Create<kelpo::Arena>();
}

void Match::StartMatch() {
  if (Scenario == nullptr) {
    Scenario = &Create<DurationScenario>([this](DurationScenario& it) {
      it.MatchDuration = std::chrono::seconds(LevelDef().DurationInSeconds);
    });
  }
  Scenario->OnFinished = [this] { Finish(); };
  StartCountdown->Start(std::chrono::seconds(LevelDef().MatchStartCountdownInSeconds));
  // After a countdown of 0, the match is already in progress.
  if (State == MatchState::Waiting) State = MatchState::Starting;
}

void Match::Rules(ListenerContext& context) {
  context.For(this)
      .On([](const Match& match) { return match.StartCountdown->IsFinished(); })
      .OfRuleName("Rule_Match_1")
      .WhenTrue([this] { Play(); });
}

void Match::Play() {
  State = MatchState::InProgress;
  Scenario->Start();
  for (Profile* profile : *Profiles) profile->CooldownPerks();
}

void Match::Finish() {
  Info(LogOf<Match>(), "Match finishing");
  Results = &CalculateResults();
  State = MatchState::Finishing;
  OnMatchFinished.OnNext(Results);
  DestroySelf();
}

MatchResults& Match::CalculateResults() {
  std::vector<PlayerScores*> results;
  for (Profile* profile : *Profiles) results.push_back(profile->Results);
  std::ranges::stable_sort(results, std::greater(), [](const PlayerScores* it) { return it->Score(); });

  const PlayerScores* previous = nullptr;
  int position = 0;
  for (PlayerScores* each : results) {
    ++position;
    each->Place = previous != nullptr && previous->Score == each->Score ? previous->Place() : position;
    each->Experience = Rnd->InsideInterval(ExperienceFor(each->Place, LevelDef()));
    const int change = CommonSettings::RatingPerPlaces.ValueOr(each->Place, 0);
    each->Rating = std::max(change, -each->Profile->Info->Resources[ResourceType::Rating]);
    previous = each;
  }
  auto& all = Create<MatchResults>();
  all.PlayerResults->Refill(results);
  return all;
}

void Match::OnFinish() {
  DestroyAll<kelpo::Arena>();
  for (Profile* profile : *Profiles) profile->Reset();
  if (Scenario != nullptr) Scenario->OnFinished = nullptr;
}

}  // namespace kelpo
