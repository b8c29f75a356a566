#include "client/contexts/ShopContext.h"

#include "client/link/GameServerAPI.h"

namespace kelpo {

Observable<BuyResult> ShopContext::Buy(int itemId) {
  const Subject<BuyResult> result;
  Api.HandleAnswer<BuyOperationResponse>(this, [result](const BuyOperationResponse& response) {
    result.OnNext({.Result = response.BuyResult});
    result.OnCompleted();
  });
  Api.BuyShopItem(itemId);
  return result;
}

}  // namespace kelpo
