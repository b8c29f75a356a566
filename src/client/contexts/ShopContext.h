#pragma once

#include <string>

#include "client/contexts/ContextBase.h"
#include "protocol/ProfileMessages.h"

namespace kelpo {

struct BuyResult {
  std::string Error;
  BuyTypeCode Result{};
  int CurrencyId = 0;
  int CurrencyAmount = 0;
};

// Buys items in the shop.
class ShopContext final : public ContextBase {
 public:
  using ContextBase::ContextBase;

  // Emits the result once.
  Observable<BuyResult> Buy(int itemId);

 private:
  Coroutine Initialize() override { co_return; }
};

}  // namespace kelpo
