#include "client/contexts/MatchmakingContext.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/login/GameController.h"
#include "definitions/BaseDataFacade.h"
#include "definitions/CommonSettings.h"
#include "definitions/MatchmakingStickerDef.h"
#include "foundation/LogManager.h"

namespace kelpo {

Coroutine MatchmakingContext::Initialize() {
  Api.HandleMessage(this, &MatchmakingContext::OnQueueChanged);
  Api.HandleMessage(this, &MatchmakingContext::OnMatchAnnounced);
  Api.HandleMessage(this, &MatchmakingContext::OnStickerShown);
  Api.HandleMessage(this, &MatchmakingContext::OnExit);
  for (const MatchmakingStickerDef& def : BaseDataFacade::Instance().MatchmakingStickerDefs) {
    Stickers.Add(std::make_shared<MatchmakingStickerData>(
        MatchmakingStickerData{def.Id, def.Name, def.Name + "_move", def.Name}));
  }
  co_return;
}

void MatchmakingContext::OnDispose() {
  Players.Clear();
  Stickers.Clear();
  StickerShown.Dispose();
}

void MatchmakingContext::ShowSticker(int stickerId) { Api.SendShowSticker(stickerId); }

void MatchmakingContext::CancelMatchMaking() {
  if (!std::exchange(_exitRequestSent, true)) Api.ExitMatchMaking();
}

void MatchmakingContext::OnQueueChanged(const MatchMakingQueueChangedResponse& queue) {
  Debug(LogOf<MatchmakingContext>(),
        fmt::format("MatchMaking Queue Changed. Length: {}", queue.Players.size()));
  const auto isSame = [](const MatchmakingPlayerData& shown, const UserProfileEntry& player) {
    return shown.Id == player.Id;
  };
  for (const auto& shown : std::vector(Players.begin(), Players.end())) {
    const bool isHere =
        std::ranges::any_of(queue.Players, [&](const auto& player) { return isSame(*shown, player); });
    if (!isHere) Players.Remove(*shown);
  }
  for (const UserProfileEntry& player : queue.Players) {
    if (std::ranges::any_of(Players, [&](const auto& shown) { return isSame(*shown, player); })) continue;
    Players.Add(std::make_shared<MatchmakingPlayerData>(MatchmakingPlayerData{
        player.Id, player.Id == Client.User.UserId, player.Name,
        player.Resources.ValueOr(ResourceType::Rating, 0),
        PlayerDescriptor::FromInventorySlot(player.InventorySlot.value_or(InventorySlotEntry()))}));
  }
}

void MatchmakingContext::OnMatchAnnounced(const StartMatchResponse&) {
  Debug(LogOf<MatchmakingContext>(), "Starting match!");
  if (IsStartingMatch.Set(true)) Run(StartMatch());  // a server may announce the match again
}

Coroutine MatchmakingContext::StartMatch() {
  for (Time = BaseDataFacade::Instance().CommonSettings->MatchmakingDelay; Time > 0; Time = Time - 1)
    co_yield 1;
  Client.Rooms.RoomJoin(RoomTypeCode::PVP);
}

void MatchmakingContext::OnStickerShown(const ShowStickerResponse& sticker) {
  StickerShown.OnNext({sticker.UserId, sticker.StickerId});
}

void MatchmakingContext::OnExit(const ExitMatchMakingResponse& exit) {
  _exitRequestSent = false;
  if (exit.Success) Client.Rooms.RoomJoin(RoomTypeCode::Meta);
}

}  // namespace kelpo
