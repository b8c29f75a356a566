#pragma once

#include <string>
#include <vector>

#include "client/contexts/ChestContext.h"
#include "screens/ScreenViewModel.h"
#include "ui/Tween.h"

namespace kelpo {

// Something that was in the chest.
class ChestRewardModel final : public ModelBase {
 public:
  explicit ChestRewardModel(ChestRewardData reward) : Reward(std::move(reward)) {}

  const ChestRewardData Reward;
};

// A chest that the player opens, and what was in it.
class OpenChestModel final : public ModelBase {
 public:
  explicit OpenChestModel(const ScreenServices& services) : _services(services) {}

  // Asks the server to open a chest. To be called right after showing the screen.
  void OpenChest(int id, const std::string& skin);

  Reactive<int> ChestId{this, "ChestId"};
  Reactive<std::string> ChestSkinName{this, "ChestSkinName"};
  ModelCollection<ChestRewardModel> Rewards;
  Reactive<bool> IsOpened{this, "IsOpened"};       // Rewards is filled
  Reactive<std::string> Problem{this, "Problem"};  // the error, if the chest can't be opened

 private:
  void OnDispose() override { Rewards.Dispose(); }

  const ScreenServices& _services;
};

class ChestRewardViewModel final : public ScreenViewModel<ChestRewardModel> {
 public:
  using ScreenViewModel::ScreenViewModel;

  ScreenViewModel::Icon Icon{this, "Icon"};
  Text Name{this, "Name", [this] { return Localize(Model->Reward.Name); }};
  Text CountValue{this, "CountValue", [this] {
                    return Model->Reward.Count > 1 ? "x" + std::to_string(Model->Reward.Count) : "";
                  }};
  Flag IsCard{this, "IsCard", [this] { return Model->Reward.IsCard; }};

 private:
  void OnInitialize() override;
};

// The chest waits for a tap, opens, and shows what was in it: first one by one, then all together.
class OpenChestViewModel final : public ScreenViewModel<OpenChestModel> {
 public:
  using ScreenViewModel::ScreenViewModel;

  Rig ChestRigSkeletonBuilderResult{this, "ChestRigSkeletonBuilderResult"};
  Reactive<std::vector<std::string>> ChestAnimationSequence{
      this, "ChestAnimationSequence", {"appear", "idle"}};
  Reactive<bool> IsClosed{this, "IsClosed", true};

  // "Preloader", "SingleReward" or "AllRewards"; empty before the chest is open.
  Reactive<std::string> ContentState{this, "ContentState"};
  Reactive<float> LoadingProgressFillAmount{this, "LoadingProgressFillAmount"};
  Text LoadingProgressValue{this, "LoadingProgressValue", [this] {
                              return std::to_string(static_cast<int>(LoadingProgressFillAmount * 100)) + "%";
                            }};
  Reactive<std::shared_ptr<ReactiveObject>> Reward{this, "Reward"};  // the one on the card
  Reactive<Vector3> RewardRotation{this, "RewardRotation"};
  Flag IsRewardTurned{this, "IsRewardTurned",
                      [this] { return RewardRotation->y > 90; }};  // its back is visible
  ViewModelCollection<ChestRewardViewModel> Rewards{this, "Rewards"};

  Command ChestClickHandler{this, "ChestClickHandler", [this] { Open(); }};
  Command CardClickHandler{this, "CardClickHandler", [this] { ShowNextReward(); }};
  Command CollectClickHandler{this, "CollectClickHandler", [this] { Model->Dispose(); }};

 private:
  void OnInitialize() override;
  void LoadRewards();
  void Open();
  Coroutine ShowOpenChestAnimation();
  void ShowNextReward();
  void ShowProblem(const std::string& problem);

  void StartIdleSound();
  void PlaySound(const char* step);
  std::string GetChestEventPostfix(const char* step) const;  // empty for an unknown chest

  int _currentRewardIndex = 0;
  Disposable _idleSound;
  Tween _turn{Services.Routines, 0.3f, [this](float share) { RewardRotation = {0, 270 * (1 - share), 0}; }};
};

}  // namespace kelpo
