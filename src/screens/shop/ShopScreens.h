#pragma once

#include "screens/topcontrols/ViewModelBaseWithTopControls.h"

namespace kelpo {

// The shop, the skins' screen and the skin shop. All three are still closed: they only show the bar at the
// top with the back button.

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

// The skin shop already has the properties for its template. Nothing sets them.

// What is shown below a skin.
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
