#pragma once

#include <functional>
#include <memory>
#include <string>
#include <utility>

#include "engine/stage/IAssetSource.h"
#include "ui/Collections.h"
#include "ui/UIManager.h"

namespace kelpo {

// What every screen may use. (Here: what the sample needs.)
struct ScreenServices {
  IAssetSource& Assets;
  std::function<std::string(const std::string&)> Localize;
  Reactive<int>& Kelpos;
};

// The view model of a screen, or of an item in it.
template <typename TModel>
class ScreenViewModel : public ViewModelBase<TModel> {
 public:
  ScreenViewModel(std::shared_ptr<TModel> model, const ScreenServices& services)
      : ViewModelBase<TModel>(std::move(model)), Services(services) {}

 protected:
  using Text = Computed<std::string>;
  using Flag = Computed<bool>;

  std::string Localize(const std::string& key) const { return Services.Localize(key); }

  // Each model of the list gets its view model, for as long as this lives.
  template <typename TItem>
  void Show(const Collection<typename TItem::ModelType>& models, ViewModelCollection<TItem>& items) {
    const auto make = [this](auto model) { return std::make_shared<TItem>(std::move(model), Services); };
    items.Bind(models, make).AddTo(this->Alive);
  }

  const ScreenServices& Services;
};

// A screen by the class of its view model, made anew each time.
template <typename TViewModel>
void AddScreen(UIManager& screens, std::string name, const ScreenServices& services) {
  screens.Add<TViewModel>(std::move(name), [&services] {
    using Model = typename TViewModel::ModelType;
    return std::make_shared<TViewModel>(std::make_shared<Model>(services), services);
  });
}

}  // namespace kelpo
