#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/link/ConnectionAdapter.h"
#include "protocol/ConnectionMessages.h"
#include "protocol/MatchMessages.h"
#include "protocol/ProfileMessages.h"

namespace kelpo {

// Sends the client's requests to the game server, and passes the server's messages to their handlers:
//
//     _api.HandleMessage(this, &UserProfileContext::OnProfile);
//     _api.GetProfile();  // the answer is passed to OnProfile
//     ...
//     _api.RemoveAllHandlers(this);
//
// Only for the main thread.
class GameServerAPI {
 public:
  explicit GameServerAPI(ConnectionAdapter& link);
  GameServerAPI(const GameServerAPI&) = delete;
  GameServerAPI& operator=(const GameServerAPI&) = delete;

  DateTime ServerDatetime;  // the server's time when it was last received,
  DateTime ClientDatetime;  // and the client's time at that moment
  DateTime Arrived;         // when the latest message arrived

  std::optional<ScheduleLocationS2C> Schedule;  // as last received; today's arena
  int CurrentScheduleIndex = 0;                 // of the first one since the game was started

  // ---- Receiving. A handler is called for each message of its type, until it is removed.

  // Replaces the owner's earlier handler for this type.
  template <typename TOwner, typename TMessage>
  void HandleMessage(TOwner* owner, void (TOwner::*handle)(const TMessage&)) {
    RemoveAllHandlers(TMessage::TypeId, owner);
    Add({TMessage::TypeId, IdentityOf(owner), false, [owner, handle](const PlayerMessage& message) {
           (owner->*handle)(dynamic_cast<const TMessage&>(message));
         }});
  }

  // Adds a handler for the answer to one request: it is called once and then removed. If several wait for the
  // same type, each message calls only the one that was added first.
  template <typename TMessage, typename TOwner>
  void HandleAnswer(const TOwner* owner, std::function<void(const TMessage&)> handle) {
    Add({TMessage::TypeId, IdentityOf(owner), true,
         [handle = std::move(handle)](const PlayerMessage& message) {
           handle(dynamic_cast<const TMessage&>(message));
         }});
  }

  template <typename TOwner>
  void RemoveAllHandlers(const TOwner* owner) {
    Remove([id = IdentityOf(owner)](const HandlerMessageInfo& handler) { return handler.Target == id; });
  }
  void RemoveAllHandlers(PlayerMessage::Type code) {
    Remove([code](const HandlerMessageInfo& handler) { return handler.MessageCode == code; });
  }
  template <typename TOwner>
  void RemoveAllHandlers(PlayerMessage::Type code, const TOwner* owner) {
    Remove([code, id = IdentityOf(owner)](const HandlerMessageInfo& handler) {
      return handler.MessageCode == code && handler.Target == id;
    });
  }

  // ---- Sending. A message that can't be sent is logged and dropped.

  void Identity(Platform platform, int version);
  void Auth(AuthType authType, const Secret& token);
  void RequestDefs();
  void Ping(int requestId);
  void GetScheduleLocation();
  void SendJoin(RoomTypeCode roomCode);
  void SendEnter();

  void CreateProfile(const std::string& username);
  void ChangeName(const std::string& name);
  void GetProfile();
  void SaveInventorySlots(const InventorySlotEntry& slots);
  void UpdateInventory(int inventoryId);
  void OpenChest(int chestId);
  void BuyShopItem(int shopItemId);
  void ChangeBody(int bodyId);
  void UpdateShownLevel(int latestShownLevel);
  void GetTutorialPlayer();
  void SetTutorialShown(int kelpoCount);

  void SendShowSticker(int stickerId);
  void ExitMatchMaking();
  void ReadyMessage(ReadyMsg message);

  // For moderators and administrators.
  void CC_SetScheduleLocation(int scheduleLocationId);
  void CC_HandChest();
  void CC_ResetTutorial();
  void CC_HandAllInventory();

 private:
  struct HandlerMessageInfo {
    PlayerMessage::Type MessageCode;
    const void* Target;
    bool IsForOneAnswer;
    std::function<void(const PlayerMessage&)> Handle;
    bool IsRemoved = false;
  };

  // Returns the same address for an object, whichever of its base classes TOwner is.
  template <typename TOwner>
  static const void* IdentityOf(const TOwner* owner) {
    if constexpr (std::is_polymorphic_v<TOwner>) {
      return dynamic_cast<const void*>(owner);
    } else {
      return owner;
    }
  }

  void Add(HandlerMessageInfo handler);
  void Remove(const std::function<bool(const HandlerMessageInfo&)>& matches);
  void OnReceiveMessage(const PlayerMessage* message, DateTime arrived);
  void Send(PlayerMessage&& message);
  void OnServerTime(const ServerTimeS2C& time);
  void OnSchedule(const ScheduleLocationS2C& schedule);

  ConnectionAdapter& _link;
  std::vector<std::shared_ptr<HandlerMessageInfo>> _handlers;
};

}  // namespace kelpo
