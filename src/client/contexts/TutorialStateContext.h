#pragma once

#include "client/contexts/ContextBase.h"
#include "protocol/UserProfileEntry.h"

namespace kelpo {

// The tutorial's requests to the server.
class TutorialStateContext final : public ContextBase {
 public:
  using ContextBase::ContextBase;

  // Emits once what the player wears in the tutorial; absent if the server doesn't say.
  Observable<Optional<InventorySlotEntry>> GetTutorialPlayer();

  // Reports that the tutorial was played, and how many kelpos the player brought to a collector. Emits true
  // when the server has answered.
  Observable<bool> SetTutorialShown(int kelpoCount);

 private:
  Coroutine Initialize() override { co_return; }
};

}  // namespace kelpo
