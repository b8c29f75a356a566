#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "screens/ScreenServices.h"
#include "ui/Collections.h"
#include "ui/Command.h"
#include "ui/Localizer.h"
#include "ui/UIManager.h"

namespace kelpo {

// The view model of a screen, or of an item in it:
//
//     class ClockViewModel final : public ScreenViewModel<ClockModel> {
//      public:
//       using ScreenViewModel::ScreenViewModel;
//       Text Title{this, "Title", [this] { return Localize("CLOCK_TITLE"); }};
//       Text SecondsLeft{this, "SecondsLeft", [this] { return std::to_string(Model->SecondsLeft); }};
//       Command BackClickHandler{this, "BackClickHandler", [this] { Model->Dispose(); }};  // closes it
//     };
//
// A `Text` or `Flag` follows whatever it read last. Its template binds to it by its name.
template <typename TModel>
class ScreenViewModel : public ViewModelBase<TModel> {
 public:
  ScreenViewModel(std::shared_ptr<TModel> model, const ScreenServices& services)
      : ViewModelBase<TModel>(std::move(model)), Services(services) {}

 protected:
  using Text = Computed<std::string>;
  using Flag = Computed<bool>;

  std::string Localize(std::string_view key) const { return Services.Localizer.Localize(key); }

  // Each model of the list gets its view model, for as long as this lives.
  template <typename TItem>
  void Show(const Collection<typename TItem::ModelType>& models, ViewModelCollection<TItem>& items) {
    const auto make = [this](auto model) { return std::make_shared<TItem>(std::move(model), Services); };
    items.Bind(models, make).AddTo(this->Alive);
  }

  const ScreenServices& Services;
};

// Puts a screen into the list, by the class of its view model. It and its model are made from the services.
template <typename TViewModel>
void AddScreen(const ScreenServices& services, ScreenSettings settings) {
  services.Screens.Add<TViewModel>(std::move(settings), [&services] {
    using Model = typename TViewModel::ModelType;
    return std::make_shared<TViewModel>(std::make_shared<Model>(services), services);
  });
}

}  // namespace kelpo
