#include "client/contexts/TutorialStateContext.h"

#include "client/link/GameServerAPI.h"

namespace kelpo {

Observable<Optional<InventorySlotEntry>> TutorialStateContext::GetTutorialPlayer() {
  const Subject<Optional<InventorySlotEntry>> inventory;
  Api.HandleAnswer<GetTutorialPlayerS2C>(
      this, [inventory](const GetTutorialPlayerS2C& response) { inventory.OnNext(response.Inventory); });
  Api.GetTutorialPlayer();
  return inventory;
}

Observable<bool> TutorialStateContext::SetTutorialShown(int kelpoCount) {
  const Subject<bool> isShown;
  Api.HandleAnswer<SetTutorialShownResponse>(
      this, [isShown](const SetTutorialShownResponse&) { isShown.OnNext(true); });
  Api.SetTutorialShown(kelpoCount);
  return isShown;
}

}  // namespace kelpo
