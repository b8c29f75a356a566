#pragma once

#include <memory>

#include "screens/IconHelper.h"
#include "screens/ScreenViewModel.h"
#include "screens/arsenal/ArsenalItemModel.h"

namespace kelpo {

// Shows the icon of an item, or its progress while it is loading. If loading fails, the model is disposed.
template <typename TModel>
class ItemIconViewModel : public ScreenViewModel<TModel> {
 public:
  using ScreenViewModel<TModel>::ScreenViewModel;

  Reactive<std::shared_ptr<const Sprite>> Icon{this, "Icon"};
  Computed<bool> IsIconLoaded{this, "IsIconLoaded", [this] { return Icon() != nullptr; }};
  Reactive<float> IconLoadingProgress{this, "IconLoadingProgress"};  // 0 to 1

 protected:
  void LoadIconOf(const ArsenalItemModel& item) {
    this->LoadIcon(Icon, IconHelper::GetAtlasNameByInventory(item.SectionType()),
                   IconHelper::FixSpriteName(item.Info().Icon), nullptr,
                   [this](float progress) { IconLoadingProgress = progress; });
  }
};

}  // namespace kelpo
