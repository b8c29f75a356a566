#pragma once

#include <string>

#include "client/contexts/MatchContext.h"
#include "foundation/TextFormat.h"
#include "screens/ScreenViewModel.h"
#include "ui/NumberCounterAnimator.h"

namespace kelpo {

// The result of one player.
class MatchResultsPlayerModel final : public ModelBase {
 public:
  explicit MatchResultsPlayerModel(PlayerMatchResult result) : Result(std::move(result)) {}

  const PlayerMatchResult Result;
};

// Something that the player got points for.
class MatchResultsDetailedRewardModel final : public ModelBase {
 public:
  MatchResultsDetailedRewardModel(const char* name, int count, int battlePoints)
      : Name(name), Count(count), BattlePoints(battlePoints) {}

  const char* const Name;  // the key of a text
  const int Count;
  const int BattlePoints;
};

// The results of a match: the ranking, and the local player's rewards.
class MatchResultsModel final : public ModelBase {
 public:
  explicit MatchResultsModel(const ScreenServices& services) : _services(services) {}

  ModelCollection<MatchResultsPlayerModel> PlayerResults;  // as the server lists them
  ModelCollection<MatchResultsDetailedRewardModel> DetailedRewardItems;
  PlayerMatchResult Own;  // the local player's; empty if the server sent none

  void Proceed();

 private:
  void OnInitialize() override;
  void OnDispose() override;

  const ScreenServices& _services;
};

class MatchResultsPlayerViewModel final : public ScreenViewModel<MatchResultsPlayerModel> {
 public:
  using ScreenViewModel::ScreenViewModel;

  Text Name{this, "Name", [this] { return Model->Result.Name; }};
  Text BattlePointsValue{this, "BattlePointsValue", [this] { return std::to_string(Model->Result.Score); }};
  Text PlaceValue{this, "PlaceValue", [this] { return std::to_string(Model->Result.Place); }};
  Text PlaceItemName{this, "PlaceItemName",
                     [this] { return Model->Result.Place == 1 ? "PlaceFirst" : "Place"; }};
  Flag IsCurrent{this, "IsCurrent", [this] { return Model->Result.IsCurrent; }};
  Rig PlayerRigSkeletonBuilderResult{this, "PlayerRigSkeletonBuilderResult"};
  Text PlayerAnimationName{this, "PlayerAnimationName", [this] { return AnimationName(); }};

 private:
  void OnInitialize() override { LoadHero(PlayerRigSkeletonBuilderResult, *Model->Result.PlayerDescriptor); }
  std::string AnimationName() const;
};

class MatchResultsDetailedRewardViewModel final : public ScreenViewModel<MatchResultsDetailedRewardModel> {
 public:
  using ScreenViewModel::ScreenViewModel;

  Text RewardDescription{this, "RewardDescription",
                         [this] { return FormatText("{0} ×{1}", {Localize(Model->Name), Model->Count}); }};
  Text BattlePointsValue{this, "BattlePointsValue", [this] { return std::to_string(Model->BattlePoints); }};
};

class MatchResultsViewModel final : public ScreenViewModel<MatchResultsModel> {
 public:
  using ScreenViewModel::ScreenViewModel;

  ViewModelCollection<MatchResultsPlayerViewModel> PlayerResult{this, "PlayerResult"};
  ViewModelCollection<MatchResultsDetailedRewardViewModel> DetailedRewards{this, "DetailedRewards"};
  Reactive<std::string> BattlePointsText{this, "BattlePointsText"};  // counts up to the score
  Text RatingValue{this, "RatingValue", [this] { return FormatNumber(Model->Own.Rating, "+#;-#;0"); }};
  Text ExperienceValue{this, "ExperienceValue",
                       [this] { return FormatNumber(Model->Own.Experience, "+#;-#;0"); }};
  Command ProceedClickHandler{this, "ProceedClickHandler", [this] { Model->Proceed(); }};

 private:
  void OnInitialize() override;
  void OnDispose() override { _counter.Dispose(); }
  void PublishResult() const;

  NumberCounterAnimator _counter{Services.Routines,
                                 [this](const auto& points) { BattlePointsText = points; }};
};

}  // namespace kelpo
