#pragma once

#include "screens/topcontrols/ViewModelBaseWithTopControls.h"

namespace kelpo {

// The shop, the skins and the shop for skins. All three are closed: there is the bar above them with the way
// back, and nothing to buy.

template <int shop>
class ClosedShopModel final : public ModelBase {
 public:
  explicit ClosedShopModel(const ScreenServices&) {}
};

template <int shop>
class ClosedShopViewModel : public ViewModelBaseWithTopControls<ClosedShopModel<shop>> {
 public:
  using ViewModelBaseWithTopControls<ClosedShopModel<shop>>::ViewModelBaseWithTopControls;

 private:
  bool ShowBackButton() const override { return true; }
  bool ShowCurrencyPanel() const override { return true; }
};

using ShopViewModel = ClosedShopViewModel<0>;
using SkinsViewModel = ClosedShopViewModel<1>;

// The shop for skins has all that its template will bind to. Nobody fills it.

// What stands below a skin.
enum class ShopSkinItemButtonType { BuyButton, PurchasedBar, SelectButton, SelectedMessage };

class ShopSkinsItemModel final : public ModelBase {};

class ShopSkinsItemViewModel final : public ScreenViewModel<ShopSkinsItemModel> {
 public:
  using ScreenViewModel::ScreenViewModel;

  Icon BackSprite{this, "BackSprite"};
  Icon SkinSprite{this, "SkinSprite"};
  Icon CurrencyIcon{this, "CurrencyIcon"};
  Reactive<std::string> ButtonGroup{this, "ButtonGroup"};
  Reactive<std::string> Price{this, "Price"};
  Reactive<std::string> PurchasedLabel{this, "PurchasedLabel"};
  Reactive<std::string> SelectedLabel{this, "SelectedLabel"};
  Command SkinClickHandler{this, "SkinClickHandler", [] {}};
};

class ShopSkinViewModel final : public ClosedShopViewModel<2> {
 public:
  using ClosedShopViewModel::ClosedShopViewModel;

  Reactive<std::string> SkinTab{this, "SkinTab"};
  Reactive<std::string> DailyDealsTab{this, "DailyDealsTab"};
  Reactive<std::string> KelposTab{this, "KelposTab"};
  Reactive<std::string> CurrentSelectedSkin{this, "CurrentSelectedSkin"};
  Reactive<float> ItemListVerticalScrollPosition{this, "ItemListVerticalScrollPosition"};
  ViewModelCollection<ShopSkinsItemViewModel> Skins{this, "Skins"};
};

}  // namespace kelpo
