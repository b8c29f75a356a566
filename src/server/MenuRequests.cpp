#include "server/MenuRequests.h"

#include <algorithm>

#include "server/GameServer.h"
#include "server/PlayerName.h"

namespace kelpo {

void MenuRequests::SendProfile(const GetProfileRequest&) { _session.SendProfile(); }

void MenuRequests::Rename(const ChangeNameOperationRequest& request) {
  constexpr auto Status = &ChangeNameOperationResponse::Status;
  _session.ChangeProfileAndAnswer(
      [name = TrimName(request.Name)](UserProfileEntry& profile) {
        if (!IsValidName(name)) return With(Status, ChangeNameStatus::InvalidLength);
        profile.Name = name;
        return With(Status, ChangeNameStatus::Success);
      },
      With(Status, ChangeNameStatus::ServerError));
}

void MenuRequests::Equip(const SaveInventorySlotsRequest& request) {
  _session.ChangeAndSendProfile([slots = request.Slots.value_or(InventorySlotEntry())](
                                    UserProfileEntry& profile) { Economy::Equip(profile, slots); });
}

void MenuRequests::ChangeSkin(const ChangeBodyOperationRequest& request) {
  constexpr auto IsWorn = &ChangeBodyOperationResponse::Result;
  _session.ChangeProfileAndAnswer(
      [skin = request.BodyId](UserProfileEntry& profile) {
        Economy::Equip(profile, {.Skin = skin});
        return With(IsWorn, profile.InventorySlot->Skin == skin);
      },
      With(IsWorn, false));
}

void MenuRequests::Upgrade(const UpdateInventoryOperationRequest& request) {
  constexpr auto Status = &UpdateInventoryOperationResponse::Status;
  _session.ChangeProfileAndAnswer(
      [item = request.InventoryId](UserProfileEntry& profile) {
        return With(Status, Economy::Upgrade(profile, item));
      },
      With(Status, UpdateInventoryStatus::UnknownError));
}

void MenuRequests::OpenChest(const ChestOpenOperationRequest& request) {
  ChestOpenOperationResponse failure;
  failure.Status = StatusCode::Error;
  failure.Items = Empty;
  _session.ChangeProfileAndAnswer(
      [&economy = _server.Economy, chest = request.ChestId, failure](UserProfileEntry& profile) {
        ChestOpenOperationResponse response;
        response.Items = economy.OpenChest(profile, chest);
        response.Status = StatusCode::Ok;
        return response.Items.empty() ? failure : response;
      },
      failure);
}

void MenuRequests::Buy(const BuyOperationRequest& request) {
  constexpr auto Result = &BuyOperationResponse::BuyResult;
  _session.ChangeProfileAndAnswer(
      [item = request.GoodId](UserProfileEntry& profile) {
        return With(Result, Economy::Buy(profile, item));
      },
      With(Result, BuyTypeCode::Error));
}

void MenuRequests::SetShownLevel(const UpdateShownLevelRequest& request) {
  constexpr auto Shown = &UpdateShownLevelResponse::ShownLevel;
  _session.ChangeProfileAndAnswer(
      [level = request.ShownLevel](UserProfileEntry& profile) {
        profile.LatestShownLevel = std::clamp(level, 1, profile.Level);
        return With(Shown, profile.LatestShownLevel);
      },
      With(Shown, _session.Profile()->LatestShownLevel));
}

// ---- The developers' tools

void MenuRequests::ChooseLevel(const CC_ScheduleSetCurrentLocationC2S& request) {
  _server.Schedule.Choose(request.CurrentLocationId);
  _server.SendToAll(_server.Schedule.Today());
}

void MenuRequests::GiveAllItems(const CC_HandAllInventoryC2S&) {
  _session.ChangeAndSendProfile(&Economy::GiveAllItems);
}

void MenuRequests::GiveBestChest(const CC_HandChestC2S&) {
  _session.ChangeAndSendProfile(&Economy::GiveBestChest);
}

}  // namespace kelpo
