#pragma once

#include "client/link/GameServerAPI.h"

namespace kelpo {

// Commands to the server, for moderators. They have no answers: changes arrive by the usual messages.
class DebugApiTool {
 public:
  explicit DebugApiTool(GameServerAPI& api) : _api(api) {}

  void SetScheduleLocation(int locationId) { _api.CC_SetScheduleLocation(locationId); }  // 0: the calendar's
  void HandChest() { _api.CC_HandChest(); }
  void ResetTutorial() { _api.CC_ResetTutorial(); }
  void HandAllInventory() { _api.CC_HandAllInventory(); }

 private:
  GameServerAPI& _api;
};

}  // namespace kelpo
