#include "screens/queue/MatchmakingScreen.h"

#include <algorithm>

#include "client/ClientGameEvents.h"
#include "client/rooms/RoomController.h"
#include "definitions/SkinDef.h"
#include "foundation/LogManager.h"
#include "ui/events/GameEventBus.h"
#include "ui/events/GameViewEvents.h"

namespace kelpo {

void MatchmakingPlayerModel::ShowSticker(const std::shared_ptr<MatchmakingStickerData>& sticker,
                                         ICoroutineManager& routines) {
  Sticker = sticker;
  Run(routines, HideSticker());
}

Coroutine MatchmakingPlayerModel::HideSticker() {
  co_yield 3;
  Sticker = nullptr;
}

void MatchmakingStickerModel::Send() { _queue.SendSticker(Sticker); }

// Joins the queue last, after all subscriptions, because the server then sends the waiting players at once.
void MatchmakingModel::OnInitialize() {
  Queue = Checked(_services.Rooms.Room())->RequestContext<MatchmakingContext>();
  while (Players.Count() < MaxPlayersInMatchmaking) AddPlace();
  for (const auto& sticker : Queue->Stickers) Stickers.AddNew(*this, sticker);
  Queue->Players.Changed().Subscribe([this](const auto& change) { OnPlayersChanged(change); }).AddTo(Alive);
  Queue->StickerShown.Subscribe([this](const auto& shown) { OnStickerShown(shown); }).AddTo(Alive);
  Follow(Queue->IsStartingMatch)
      .Subscribe([this](bool isStarting) {
        if (isStarting) OnMatchStarting();
      })
      .AddTo(Alive);
  Run(_services.Routines, CountTime());
  _services.Rooms.RoomEnter();
}

void MatchmakingModel::OnDispose() {
  Players.Dispose();
  Stickers.Dispose();
}

Coroutine MatchmakingModel::CountTime() {
  for (ElapsedTime = 0;; ElapsedTime = ElapsedTime + 1) co_yield 1;
}

template <typename TPredicate>
Link<MatchmakingPlayerModel> MatchmakingModel::PlaceOf(TPredicate isWanted) const {
  for (const auto& place : Players) {
    if (place->Player() != nullptr && isWanted(*place->Player())) return place.get();
  }
  return nullptr;
}

Link<MatchmakingPlayerModel> MatchmakingModel::OwnPlace() const {
  return PlaceOf([](const auto& player) { return player.IsCurrent; });
}

void MatchmakingModel::AddPlace() {
  Players.AddNew([this](MatchmakingPlayerModel& it) { it.SortIndex = Players.Count(); });
}

// A new player gets the first free place, if there is one. When a player leaves, those behind them move up.
void MatchmakingModel::OnPlayersChanged(const Collection<MatchmakingPlayerData>::Change& change) {
  if (change.What == change.Added) {
    const auto free =
        std::ranges::find_if(Players, [](const auto& place) { return place->Player() == nullptr; });
    if (free != Players.end()) (*free)->Player = change.Changed;
  } else if (change.What == change.Removed) {
    const auto place = PlaceOf([&](const auto& player) { return &player == change.Changed.get(); });
    if (place == nullptr) return;
    const auto gone = place->shared_from_this();
    Players.Remove(*place);
    gone->Dispose();
    for (int i = 0; i < Players.Count(); ++i) Players[i]->SortIndex = i;
    AddPlace();
  }
}

void MatchmakingModel::OnMatchStarting() {
  const auto isBot = [](const auto& place) { return place->Player() != nullptr && place->Player->Id < 0; };
  const auto bots = static_cast<int>(std::ranges::count_if(Players, isBot));
  _services.Events.Publish(GameEventMatchIsStarting(MaxPlayersInMatchmaking - bots, bots));
}

// Shows the player's own sticker at once, and ignores it when the server sends it back.
void MatchmakingModel::SendSticker(const std::shared_ptr<MatchmakingStickerData>& sticker) {
  if (!IsStickerAvailable) return;
  OwnPlace()->ShowSticker(sticker, _services.Routines);
  Queue->ShowSticker(sticker->Id);
}

void MatchmakingModel::OnStickerShown(const MatchmakingStickerShowData& shown) {
  const auto place = PlaceOf([&](const auto& player) { return player.Id == shown.PlayerId; });
  if (place == nullptr || place->Sticker() != nullptr) return;
  for (const auto& sticker : Queue->Stickers) {
    if (sticker->Id == shown.StickerId) return place->ShowSticker(sticker, _services.Routines);
  }
}

void MatchmakingModel::CancelMatchmaking() {
  Debug(LogOf<MatchmakingModel>(), "Cancel matchmaking!");
  Queue->CancelMatchMaking();
}

void MatchmakingPlayerViewModel::OnInitialize() {
  LoadRig(StickerRigSkeletonBuilderResult, StaticRigSkeletonDescriptor::FromResourceId("rigs_ui_stickers"));
  const auto show = [this](const auto& player) {
    const auto looks = player == nullptr ? nullptr : player->PlayerDescriptor;
    if (looks != nullptr) LoadHero(PlayerRigSkeletonBuilderResult, *looks);
  };
  Follow(Model->Player).Subscribe(show).AddTo(Alive);
  const auto sound = [this](const auto& sticker) {
    if (sticker != nullptr) Services.Events.Publish(GameViewEventStickerShown({sticker->Skin}));
  };
  When(Model->Sticker).Subscribe(sound).AddTo(Alive);
}

std::string MatchmakingPlayerViewModel::AnimationName() const {
  return "lobby_" + Checked(Model->Player->PlayerDescriptor.get())->SkinDef->Name;
}

}  // namespace kelpo
