#pragma once

#include <string>

#include "client/contexts/ChestContext.h"
#include "engine/motion/KeyedCurve.h"
#include "foundation/TextFormat.h"
#include "screens/topcontrols/ViewModelBaseWithTopControls.h"

namespace kelpo {

// A kind of chest, and how many of them the player has.
class AvailableChestModel final : public ModelBase {
 public:
  explicit AvailableChestModel(AvailableChestData chest) : Chest(std::move(chest)) {}

  const AvailableChestData Chest;
};

// A chest on the track of battle points.
class ChestForBattlePointModel final : public ModelBase {
 public:
  ChestForBattlePointModel(const class ChestsModel& screen, ChestForBattlePointData chest)
      : Chest(std::move(chest)), _screen(screen) {}

  const ChestForBattlePointData Chest;
  Computed<bool> IsClaimed{this, "IsClaimed", [this] { return IsReached(); }};
  float Room() const;  // the part of the track that its name can take without covering others

 private:
  bool IsReached() const;

  const ChestsModel& _screen;
};

// The chests that the player has, and the progress towards the next ones.
class ChestsModel final : public ModelBase {
 public:
  explicit ChestsModel(const ScreenServices& services) : _services(services) {}

  Link<ChestContext> Chests = nullptr;
  ModelCollection<AvailableChestModel> AvailableChests;
  ModelCollection<ChestForBattlePointModel> ChestsForBattlePoints;

 private:
  void OnInitialize() override;
  void OnDispose() override;

  const ScreenServices& _services;
};

class AvailableChestViewModel final : public ScreenViewModel<AvailableChestModel> {
 public:
  using ScreenViewModel::ScreenViewModel;

  ScreenViewModel::Icon Icon{this, "Icon"};
  Text CountValue{this, "CountValue", [this] { return std::to_string(Model->Chest.Count); }};
  Flag IsEnabled{this, "IsEnabled", [this] { return Model->Chest.Count > 0; }};
  Command ChestClickHandler{this, "ChestClickHandler", [this] { Open(); }};

 private:
  void OnInitialize() override;
  void Open();
};

class ChestForBattlePointViewModel final : public ScreenViewModel<ChestForBattlePointModel> {
 public:
  using ScreenViewModel::ScreenViewModel;

  ScreenViewModel::Icon Icon{this, "Icon"};
  Text Name{this, "Name", [this] { return Localize(Model->Chest.Name); }};
  Text RequireBattlePointsValue{this, "RequireBattlePointsValue",
                                [this] { return std::to_string(Model->Chest.RequireBattlePoints); }};
  Computed<float> Position{this, "Position", [this] { return Model->Chest.Position; }};
  // Where there is room for its name, as parts of the track.
  Computed<Vector2> Start{this, "Start", [this] { return Vector2{Position - Model->Room() / 2, 0.5f}; }};
  Computed<Vector2> End{this, "End", [this] { return Vector2{Position + Model->Room() / 2, 0.5f}; }};

 private:
  void OnInitialize() override;
};

class ChestsViewModel final : public ViewModelBaseWithTopControls<ChestsModel> {
 public:
  using ViewModelBaseWithTopControls::ViewModelBaseWithTopControls;

  ViewModelCollection<AvailableChestViewModel> AvailableChests{this, "AvailableChests"};
  ViewModelCollection<ChestForBattlePointViewModel> ChestsForBattlePoints{this, "ChestsForBattlePoints"};

  Text TimerLeftValue{this, "TimerLeftValue",
                      [this] { return IntToTimeString(Model->Chests->TimeLeft, "hh\\:mm"); }};
  Text CurrentBattlePointsValue{this, "CurrentBattlePointsValue",
                                [this] { return std::to_string(Model->Chests->CurrentBattlePoints); }};
  Text MaxBattlePointsValue{this, "MaxBattlePointsValue",
                            [this] { return std::to_string(Model->Chests->MaxBattlePoints); }};
  Computed<float> BattlePointsProgressbarFillAmount{
      this, "BattlePointsProgressbarFillAmount",
      [this] { return _track.At(static_cast<float>(Model->Chests->CurrentBattlePoints)); }};
  Flag VisibleBattlePointsIndicator{
      this, "VisibleBattlePointsIndicator",
      [this] { return Model->Chests->CurrentBattlePoints < Model->Chests->MaxBattlePoints; }};

 private:
  void OnInitialize() override;
  bool ShowBackButton() const override { return true; }
  bool ShowCurrencyPanel() const override { return true; }

  KeyedCurve _track;  // from battle points to the bar's fill amount
};

}  // namespace kelpo
