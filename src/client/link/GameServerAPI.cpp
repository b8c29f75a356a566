#include "client/link/GameServerAPI.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "definitions/Configuration.h"
#include "foundation/LogManager.h"
#include "protocol/Form.h"

namespace kelpo {
namespace {

std::string NameOf(const PlayerMessage& message) { return kelpo::NameOf(message.ClassType()); }

}  // namespace

GameServerAPI::GameServerAPI(ConnectionAdapter& link) : _link(link) {
  _link.OnMessage = [this](const PlayerMessage* message, DateTime arrived) {
    OnReceiveMessage(message, arrived);
  };
  HandleMessage(this, &GameServerAPI::OnServerTime);
  HandleMessage(this, &GameServerAPI::OnSchedule);
}

void GameServerAPI::Add(HandlerMessageInfo handler) {
  _handlers.push_back(std::make_shared<HandlerMessageInfo>(std::move(handler)));
}

void GameServerAPI::Remove(const std::function<bool(const HandlerMessageInfo&)>& matches) {
  std::erase_if(_handlers, [&](const auto& handler) { return handler->IsRemoved = matches(*handler); });
}

void GameServerAPI::OnReceiveMessage(const PlayerMessage* message, DateTime arrived) {
  if (message == nullptr) return Error(LogOf<GameServerAPI>(), "message == null");
  Arrived = arrived;

  bool isAnswerTaken = false;
  for (const auto& handler : std::vector(_handlers)) {  // a copy, as handlers may add and remove others
    if (handler->MessageCode != message->ClassType() || handler->IsRemoved) continue;
    if (handler->IsForOneAnswer) {
      if (std::exchange(isAnswerTaken, true)) continue;
      Remove([&](const HandlerMessageInfo& other) { return &other == handler.get(); });
    }
    try {
      handler->Handle(*message);
    } catch (const std::exception& error) {
      Error(LogOf<GameServerAPI>(), fmt::format("HandleMessage.Invoke [{}] - error", NameOf(*message)),
            error);
    }
  }
}

void GameServerAPI::Send(PlayerMessage&& message) {
  try {
    _link.Send(message);
  } catch (const std::exception& error) {
    Error(LogOf<GameServerAPI>(), fmt::format("try send  message[{}]", NameOf(message)), error);
  }
}

void GameServerAPI::OnServerTime(const ServerTimeS2C& time) {
  ServerDatetime = time.ServerDatetime;
  ClientDatetime = Arrived;
  Info(LogOf<GameServerAPI>(), [this] {
    return fmt::format("SYNC ServerTimeS2C => ST: {} CT: {}", ToText(ServerDatetime), ToText(ClientDatetime));
  });
}

void GameServerAPI::OnSchedule(const ScheduleLocationS2C& schedule) {
  if (!Schedule) CurrentScheduleIndex = schedule.CurrentScheduleIndex;
  Schedule = schedule;
}

void GameServerAPI::Identity(Platform platform, int version) {
  Send(With(&ProtoIdentityDtoC2F::Platform, platform, &ProtoIdentityDtoC2F::Version, version));
}
void GameServerAPI::Auth(AuthType authType, const Secret& token) {
  Send(With(&AuthRequest::AuthType, authType, &AuthRequest::Token, token));
}
void GameServerAPI::RequestDefs() { Send(With(&DefsRequest::Version, GlobalConfiguration::GameVersion)); }
void GameServerAPI::Ping(int requestId) { Send(With(&PingDtoA2A::RequestId, requestId)); }
void GameServerAPI::GetScheduleLocation() { Send(GetScheduleLocationC2S()); }
void GameServerAPI::SendJoin(RoomTypeCode roomCode) {
  Send(With(&JoinRoomRequest::RequestedRoomType, roomCode));
}
void GameServerAPI::SendEnter() { Send(EnterRoomRequest()); }

void GameServerAPI::CreateProfile(const std::string& username) {
  Send(With(&CreateProfileRequest::UserName, username));
}
void GameServerAPI::ChangeName(const std::string& name) {
  Send(With(&ChangeNameOperationRequest::Name, name));
}
void GameServerAPI::GetProfile() { Send(GetProfileRequest()); }
void GameServerAPI::SaveInventorySlots(const InventorySlotEntry& slots) {
  Send(With(&SaveInventorySlotsRequest::Slots, slots));
}
void GameServerAPI::UpdateInventory(int inventoryId) {
  Send(With(&UpdateInventoryOperationRequest::InventoryId, inventoryId));
}
void GameServerAPI::OpenChest(int chestId) { Send(With(&ChestOpenOperationRequest::ChestId, chestId)); }
void GameServerAPI::BuyShopItem(int shopItemId) { Send(With(&BuyOperationRequest::GoodId, shopItemId)); }
void GameServerAPI::ChangeBody(int bodyId) { Send(With(&ChangeBodyOperationRequest::BodyId, bodyId)); }
void GameServerAPI::UpdateShownLevel(int latestShownLevel) {
  Send(With(&UpdateShownLevelRequest::ShownLevel, latestShownLevel));
}
void GameServerAPI::GetTutorialPlayer() { Send(GetTutorialPlayerC2S()); }
void GameServerAPI::SetTutorialShown(int kelpoCount) {
  Send(With(&SetTutorialShownRequest::KelpoCount, kelpoCount));
}

void GameServerAPI::SendShowSticker(int stickerId) { Send(With(&ShowStickerRequest::StickerId, stickerId)); }
void GameServerAPI::ExitMatchMaking() { Send(ExitMatchMakingRequest()); }
void GameServerAPI::ReadyMessage(ReadyMsg message) { Send(std::move(message)); }

void GameServerAPI::CC_SetScheduleLocation(int scheduleLocationId) {
  Send(With(&CC_ScheduleSetCurrentLocationC2S::CurrentLocationId, scheduleLocationId));
}
void GameServerAPI::CC_HandChest() { Send(CC_HandChestC2S()); }
void GameServerAPI::CC_ResetTutorial() { Send(CC_ResetTutorialC2S()); }
void GameServerAPI::CC_HandAllInventory() { Send(CC_HandAllInventoryC2S()); }

}  // namespace kelpo
