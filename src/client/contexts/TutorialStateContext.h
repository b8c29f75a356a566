#pragma once

#include "client/contexts/ContextBase.h"
#include "protocol/UserProfileEntry.h"

namespace kelpo {

// What the tutorial needs from the server, and tells it.
class TutorialStateContext final : public ContextBase {
 public:
  using ContextBase::ContextBase;

  // What the player wears in it, if the server knows; once.
  Observable<Optional<InventorySlotEntry>> GetTutorialPlayer();

  // It was played, and so many kelpos were brought to a collector. True, once the server knows.
  Observable<bool> SetTutorialShown(int kelpoCount);

 private:
  Coroutine Initialize() override { co_return; }
};

}  // namespace kelpo
