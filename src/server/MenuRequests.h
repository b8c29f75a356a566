#pragma once

#include "protocol/MatchMessages.h"
#include "protocol/ProfileMessages.h"

namespace kelpo {

class GameServer;
class PlayerSession;

// What players do in the menu with their name and with what they own. Economy has the rules for that.
class MenuRequests {
 public:
  MenuRequests(GameServer& server, PlayerSession& session) : _server(server), _session(session) {}

  void SendProfile(const GetProfileRequest&);
  void Rename(const ChangeNameOperationRequest& request);
  void Equip(const SaveInventorySlotsRequest& request);
  void ChangeSkin(const ChangeBodyOperationRequest& request);
  void Upgrade(const UpdateInventoryOperationRequest& request);
  void OpenChest(const ChestOpenOperationRequest& request);
  void Buy(const BuyOperationRequest& request);
  void SetShownLevel(const UpdateShownLevelRequest& request);

  // For the developers' tools.
  void ChooseLevel(const CC_ScheduleSetCurrentLocationC2S& request);
  void GiveAllItems(const CC_HandAllInventoryC2S&);
  void GiveBestChest(const CC_HandChestC2S&);

 private:
  GameServer& _server;
  PlayerSession& _session;
};

}  // namespace kelpo
