#pragma once

#include <functional>
#include <list>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "engine/picture/SpriteAtlas.h"
#include "foundation/LogManager.h"
#include "resources/ResourceManager.h"
#include "screens/ScreenServices.h"
#include "skeletons/RigSkeletonManager.h"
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
//       Text SecondsLeft{this, "SecondsLeft", [this] { return std::to_string(Model->SecondsLeft); }};
//       Command BackClickHandler{this, "BackClickHandler", [this] { Model->Dispose(); }};  // closes it
//     };
//
// A `Text` or `Flag` is computed anew whenever a value changes that it has read. Templates bind to it by its
// name: "{SecondsLeft}". A fixed text needs no property: "{@CLOCK_TITLE}" is the localized text of that key.
template <typename TModel>
class ScreenViewModel : public ViewModelBase<TModel> {
 public:
  ScreenViewModel(std::shared_ptr<TModel> model, const ScreenServices& services)
      : ViewModelBase<TModel>(std::move(model)), Services(services) {}

  ReactiveProperty* FindProperty(std::string_view name) const override {
    ReactiveProperty* property = ViewModelBase<TModel>::FindProperty(name);
    if (property != nullptr || !name.starts_with('@')) return property;
    return &_fixedTexts.emplace_back(const_cast<ScreenViewModel&>(*this), name).Property;
  }

 protected:
  using Text = Computed<std::string>;
  using Flag = Computed<bool>;
  using Icon = Reactive<std::shared_ptr<const Sprite>>;
  using Rig = Reactive<std::shared_ptr<const RigSkeleton>>;  // shown by a RigWidget or PlayerRigWidget

  std::string Localize(std::string_view key) const { return Services.Localizer.Localize(key); }

  // Keeps `items` filled with a view model for each model of the list, as long as this view model lives.
  template <typename TItem>
  void Show(const Collection<typename TItem::ModelType>& models, ViewModelCollection<TItem>& items) {
    const auto make = [this](auto model) { return std::make_shared<TItem>(std::move(model), Services); };
    items.Bind(models, make).AddTo(this->Alive);
  }

  // Loads an atlas and shows one of its sprites. The atlas is held until this view model ends, or the icon
  // gets another one. If loading fails, `failed` is called; by default, that disposes the model, which closes
  // a screen.
  void LoadIcon(Icon& icon, const std::string& atlas, const std::string& sprite,
                std::function<void()> failed = nullptr, std::function<void(float)> progress = nullptr) {
    if (_atlases.empty()) this->Alive.Add(Disposable::Of([this] { ReleaseIcons(); }));
    if (!failed) failed = [this] { this->Model->Dispose(); };
    const auto show = [&icon, atlas, sprite](const std::shared_ptr<SpriteAtlas>& found) {
      const auto picture = found->Find(sprite);
      if (picture == nullptr)
        return Error(LogOf<TModel>(), "There is no picture \"" + sprite + "\" in " + atlas);
      icon = picture;
    };
    _atlases[&icon] = Services.Resources.Load<SpriteAtlas>(atlas, show, failed, std::move(progress));
  }

  // Creates a skeleton and shows it. It is held until this view model ends, or the rig gets another one.
  void LoadRig(Rig& rig, const RigSkeletonManager::Descriptor& descriptor,
               std::function<void()> failed = nullptr) {
    if (_skeletons.empty()) this->Alive.Add(Disposable::Of([this] { ReleaseRigs(); }));
    const auto show = [&rig](const auto& made) { rig = made; };
    const auto fail = [failed = std::move(failed)] {
      Error(LogOf<TModel>(), "Unable to create rig");
      if (failed) failed();
    };
    _skeletons[&rig] = Services.Skeletons.Load(descriptor, show, fail);
  }

  // Shows a player's figure as in all menus, from the front and from behind.
  void LoadHero(Rig& rig, const PlayerDescriptor& player) {
    LoadRig(rig, PlayerRigSkeletonDescriptor::FromDescription(player, RigSkeletonType::FrontAndBack, true));
  }

  const ScreenServices& Services;

 private:
  void ReleaseIcons() {
    for (auto& [icon, atlas] : std::exchange(_atlases, {})) *icon = nullptr;
  }
  void ReleaseRigs() {
    for (auto& [rig, skeleton] : std::exchange(_skeletons, {})) *rig = nullptr;
  }

  struct FixedText {
    FixedText(ScreenViewModel& owner, std::string_view name)
        : Name(name), Property(&owner, Name.c_str(), [&] { return owner.Localize(Name.substr(1)); }) {}
    const std::string Name;
    Text Property;
  };
  mutable std::list<FixedText> _fixedTexts;  // texts to which the template is bound
  std::map<Icon*, Disposable> _atlases;
  std::map<Rig*, Disposable> _skeletons;
};

// Registers a screen by the class of its view model, which is created with its model when the screen is
// shown.
template <typename TViewModel>
void AddScreen(const ScreenServices& services, ScreenSettings settings) {
  services.Screens.Add<TViewModel>(std::move(settings), [&services] {
    using Model = typename TViewModel::ModelType;
    return std::make_shared<TViewModel>(std::make_shared<Model>(services), services);
  });
}

}  // namespace kelpo
