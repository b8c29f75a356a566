#pragma once

#include "screens/topcontrols/ViewModelBaseWithTopControls.h"

namespace kelpo {

// The shop, the skins and the shop for skins. All three are closed: there is the bar above them with the way
// back, and nothing to buy yet.

template <int shop>
class ClosedShopModel final : public ModelBase {
 public:
  explicit ClosedShopModel(const ScreenServices&) {}
};

template <int shop>
class ClosedShopViewModel final : public ViewModelBaseWithTopControls<ClosedShopModel<shop>> {
 public:
  using ViewModelBaseWithTopControls<ClosedShopModel<shop>>::ViewModelBaseWithTopControls;

 private:
  bool ShowBackButton() const override { return true; }
  bool ShowCurrencyPanel() const override { return true; }
};

using ShopViewModel = ClosedShopViewModel<0>;
using SkinsViewModel = ClosedShopViewModel<1>;
using ShopSkinViewModel = ClosedShopViewModel<2>;

}  // namespace kelpo
