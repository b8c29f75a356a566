#include "protocol/PlayerMessage.h"

#include <unordered_map>

#include "protocol/ConnectionMessages.h"
#include "protocol/Form.h"
#include "protocol/MatchMessages.h"
#include "protocol/ProfileMessages.h"

namespace kelpo {
namespace {

template <typename... Message>
std::vector<PlayerMessage::Class> ClassesOf() {
  return {{Message::TypeId, &FormOf<Message>(),
           []() -> std::unique_ptr<PlayerMessage> { return std::make_unique<Message>(); }}...};
}

}  // namespace

const std::vector<PlayerMessage::Class>& PlayerMessage::Children() {
  static const auto classes = ClassesOf<
      AuthRequest, AuthResponse, ProtoIdentityDtoC2F, ServerErrorDtoF2C, PingDtoA2A, ServerTimeS2C,
      GetScheduleLocationC2S, ScheduleLocationS2C, DefsRequest, DefsResponse, WrongVersionResponse,
      JoinRoomRequest, JoinRoomResponse, EnterRoomRequest, EnterRoomResponse, GetProfileRequest,
      GetProfileResponse, SaveInventorySlotsRequest, ChangeBodyOperationRequest, ChangeBodyOperationResponse,
      BuyOperationRequest, BuyOperationResponse, ChestOpenOperationRequest, ChestOpenOperationResponse,
      UpdateShownLevelRequest, UpdateShownLevelResponse, SetTutorialShownRequest, SetTutorialShownResponse,
      GetTutorialPlayerC2S, GetTutorialPlayerS2C, UpdateInventoryOperationRequest,
      UpdateInventoryOperationResponse, ChangeNameOperationRequest, ChangeNameOperationResponse,
      CreateProfileRequest, CreateProfileResponse, ShowStickerRequest, ShowStickerResponse,
      MatchMakingQueueChangedResponse, StartMatchResponse, ExitMatchMakingRequest, ExitMatchMakingResponse,
      EventsMsg, StateMsg, ReadyMsg, MatchResultsResponse, QuitPvPRoom, CC_ScheduleSetCurrentLocationC2S,
      CC_ResetTutorialC2S, CC_HandAllInventoryC2S, CC_HandChestC2S>();
  return classes;
}

const PlayerMessage::Class* PlayerMessage::Find(Type type) {
  static const auto byType = [] {
    std::unordered_map<Type, const Class*> classes;
    for (const auto& child : Children()) classes.emplace(child.type, &child);
    return classes;
  }();
  const auto found = byType.find(type);
  return found == byType.end() ? nullptr : found->second;
}

}  // namespace kelpo
