#pragma once

#include <memory>
#include <string>

#include "client/contexts/MatchmakingContext.h"
#include "foundation/TextFormat.h"
#include "screens/ScreenViewModel.h"

namespace kelpo {

// A place in the queue. It stays with its player, and is removed when they leave.
class MatchmakingPlayerModel final : public ModelBase {
 public:
  Reactive<std::shared_ptr<MatchmakingPlayerData>> Player{this, "Player"};  // null: still free
  Reactive<int> SortIndex{this, "SortIndex"};                               // 0 for the first one
  // The sticker that is shown now; null: none.
  Reactive<std::shared_ptr<MatchmakingStickerData>> Sticker{this, "Sticker"};

  void ShowSticker(const std::shared_ptr<MatchmakingStickerData>& sticker, ICoroutineManager& routines);

 private:
  Coroutine HideSticker();
};

class MatchmakingModel;

// One of the stickers that can be sent.
class MatchmakingStickerModel final : public ModelBase {
 public:
  MatchmakingStickerModel(MatchmakingModel& queue, std::shared_ptr<MatchmakingStickerData> sticker)
      : Sticker(std::move(sticker)), _queue(queue) {}

  const std::shared_ptr<MatchmakingStickerData> Sticker;
  void Send();

 private:
  MatchmakingModel& _queue;
};

// The players who wait for the next match. They can send each other stickers.
class MatchmakingModel final : public ModelBase {
 public:
  explicit MatchmakingModel(const ScreenServices& services) : _services(services) {}

  Link<MatchmakingContext> Queue = nullptr;
  ModelCollection<MatchmakingPlayerModel> Players;  // in the order of joining, followed by the free places
  ModelCollection<MatchmakingStickerModel> Stickers;
  Reactive<int> ElapsedTime{this, "ElapsedTime"};  // seconds of waiting
  Computed<bool> IsStickerAvailable{this, "IsStickerAvailable",
                                    [this] { return OwnPlace()->Sticker() == nullptr; }};

  void SendSticker(const std::shared_ptr<MatchmakingStickerData>& sticker);
  void CancelMatchmaking();

 private:
  static constexpr int MaxPlayersInMatchmaking = 4;

  void OnInitialize() override;
  void OnDispose() override;
  void OnPlayersChanged(const Collection<MatchmakingPlayerData>::Change& change);
  void AddPlace();
  void OnStickerShown(const MatchmakingStickerShowData& shown);
  void OnMatchStarting();
  Coroutine CountTime();

  // Returns the place of the player for whom `isWanted` returns true; null if there is none.
  template <typename TPredicate>
  Link<MatchmakingPlayerModel> PlaceOf(TPredicate isWanted) const;
  Link<MatchmakingPlayerModel> OwnPlace() const;

  const ScreenServices& _services;
};

class MatchmakingPlayerViewModel final : public ScreenViewModel<MatchmakingPlayerModel> {
 public:
  using ScreenViewModel::ScreenViewModel;

  Text PlayerItemGroups{this, "PlayerItemGroups",
                        [this] { return Model->Player() == nullptr ? "Loader" : "PlayerInfo"; }};
  Text Name{this, "Name", [this] {
              if (Model->Player() != nullptr) return Model->Player->Name;
              return Localize("MATCHMAKING_PLAYER") + " " + std::to_string(Model->SortIndex + 1);
            }};
  Text Rating{this, "Rating", [this] { return std::to_string(Model->Player->Rating); }};
  Flag IsCurrent{this, "IsCurrent", [this] { return Model->Player->IsCurrent; }};
  Rig PlayerRigSkeletonBuilderResult{this, "PlayerRigSkeletonBuilderResult"};
  Text PlayerAnimationName{this, "PlayerAnimationName", [this] { return AnimationName(); }};

  Flag StickerShown{this, "StickerShown", [this] { return Model->Sticker() != nullptr; }};
  Rig StickerRigSkeletonBuilderResult{this, "StickerRigSkeletonBuilderResult"};
  Text StickerSkinName{this, "StickerSkinName", [this] { return Model->Sticker->Skin; }};
  Text StickerAnimationName{this, "StickerAnimationName", [this] { return Model->Sticker->Animation; }};
  Command StickerAnimationDoneHandler{this, "StickerAnimationDoneHandler", [] {}};  // only for the template

 private:
  void OnInitialize() override;
  std::string AnimationName() const;
};

class MatchmakingStickerViewModel final : public ScreenViewModel<MatchmakingStickerModel> {
 public:
  using ScreenViewModel::ScreenViewModel;

  Icon StickerIcon{this, "StickerIcon"};
  Command StickerClickHandler{this, "StickerClickHandler", [this] { Model->Send(); }};

 private:
  void OnInitialize() override { LoadIcon(StickerIcon, "atlases_icons_stickers", Model->Sticker->Icon); }
};

class MatchmakingViewModel final : public ScreenViewModel<MatchmakingModel> {
 public:
  using ScreenViewModel::ScreenViewModel;

  Flag IsCloseButtonAvailable{this, "IsCloseButtonAvailable",
                              [this] { return !Model->Queue->IsStartingMatch; }};
  Text TimersGroup{this, "TimersGroup", [this] {
                     return Model->Queue->IsStartingMatch ? "StartingMatchTimer" : "ElapsedAndEstimateTimer";
                   }};
  Text ElapsedTimeValue{this, "ElapsedTimeValue",
                        [this] { return IntToTimeString(Model->ElapsedTime, "mm\\:ss"); }};
  Flag HasEstimatedTime{this, "HasEstimatedTime", [this] { return Model->Queue->EstimatedTime > 0; }};
  Text EstimatedTimeValue{this, "EstimatedTimeValue",
                          [this] { return IntToTimeString(Model->Queue->EstimatedTime, "mm\\:ss"); }};
  Text StartingMatchTimeValue{this, "StartingMatchTimeValue",
                              [this] { return std::to_string(Model->Queue->Time); }};

  ViewModelCollection<MatchmakingPlayerViewModel> Players{this, "Players"};
  ViewModelCollection<MatchmakingStickerViewModel> Stickers{this, "Stickers"};
  Computed<float> StickersPanelAlpha{this, "StickersPanelAlpha",
                                     [this] { return Model->IsStickerAvailable ? 1.0f : 0.5f; }};

  Command CloseButtonClickHandler{this, "CloseButtonClickHandler", [this] { Model->CancelMatchmaking(); }};

 private:
  void OnInitialize() override {
    Show(Model->Players, Players);
    Show(Model->Stickers, Stickers);
  }
};

}  // namespace kelpo
