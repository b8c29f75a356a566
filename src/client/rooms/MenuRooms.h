#pragma once

#include "client/contexts/ChestContext.h"
#include "client/contexts/EditProfileContext.h"
#include "client/contexts/LocationScheduleContext.h"
#include "client/contexts/MatchmakingContext.h"
#include "client/contexts/RegistrationContext.h"
#include "client/contexts/ShopContext.h"
#include "client/contexts/TitleScreenContext.h"
#include "client/contexts/UserProfileContext.h"
#include "client/rooms/BaseRoom.h"

namespace kelpo {

// A room that consists of its contexts only.
template <RoomTypeCode TCode, typename... TContexts>
class MenuRoom : public BaseRoom {
 public:
  static constexpr RoomTypeCode Code = TCode;

  MenuRoom(GameController& client, JoinRoomDescriptor descriptor)
      : BaseRoom(client, std::move(descriptor), ContextTypes<TContexts...>::List()) {}
};

using RegistrationRoom = MenuRoom<RoomTypeCode::Registration, RegistrationContext>;
using WaitRoom = MenuRoom<RoomTypeCode::Wait>;
using MetaRoom = MenuRoom<RoomTypeCode::Meta, TitleScreenContext, UserProfileContext, EditProfileContext,
                          ChestContext, ShopContext, LocationScheduleContext>;

class MatchMakingRoom final : public MenuRoom<RoomTypeCode::MatchMaking, MatchmakingContext> {
 public:
  using MenuRoom::MenuRoom;

  // Placeholders for analytics.
  void SendQuitAnalyticsMessage() {}
  int GetSearchTime() const { return 0; }
};

}  // namespace kelpo
