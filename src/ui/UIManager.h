#pragma once

#include <array>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <typeindex>

#include "engine/stage/IAssetSource.h"
#include "engine/stage/Scene.h"
#include "ui/UILayer.h"

namespace kelpo {

// Where a screen stands: each of these covers those before it.
enum class UILayers { Main, AboveMain, AboveAll, System };

// How a screen is shown.
struct ScreenSettings {
  std::string Template;
  UILayers Layer = UILayers::Main;
  bool IsSingle = false;  // one for the whole time: closed, it waits to be shown again, with all it knows
  bool IsWarm = false;    // a single one that WarmUp makes
};

// Shows screens by the class of their view model.
class UIManager {
 public:
  // The scene is for screens alone: those of matches come and go.
  UIManager(Scene& scene, IAssetSource& assets) : _scene(scene), _assets(assets) {}
  ~UIManager() { CloseAll(); }
  UIManager(const UIManager&) = delete;
  UIManager& operator=(const UIManager&) = delete;

  template <typename TViewModel>
  void Add(ScreenSettings settings, std::function<std::shared_ptr<TViewModel>()> make) {
    _screens[typeid(TViewModel)] = {std::move(settings), std::move(make)};
  }

  // The model of the screen, alive; null when that failed, which the log tells.
  template <typename TViewModel>
  std::shared_ptr<typename TViewModel::ModelType> ShowView() {
    return ModelOf<TViewModel>(Show(typeid(TViewModel), true));
  }
  // Not seen until its IsShown is set.
  template <typename TViewModel>
  std::shared_ptr<typename TViewModel::ModelType> PushView() {
    return ModelOf<TViewModel>(Show(typeid(TViewModel), false));
  }

  // Back: closes the top of the layer that is first in this. Gives what that layer shows then, or null.
  std::shared_ptr<IViewModel> PopView();
  void CloseAll();

  void WarmUp();      // an error when a screen can't be made
  void ClearCache();  // lets go of all single screens

 private:
  struct Entry {
    ScreenSettings Settings;
    std::function<std::shared_ptr<IViewModel>()> Make;
    std::shared_ptr<Screen> Single{};
  };

  template <typename TViewModel>
  static auto ModelOf(const std::shared_ptr<IViewModel>& viewModel) {
    using Model = typename TViewModel::ModelType;
    return viewModel == nullptr ? nullptr : std::static_pointer_cast<Model>(viewModel->GetModel());
  }

  std::shared_ptr<IViewModel> Show(std::type_index type, bool isShown);
  std::shared_ptr<Screen> ScreenOf(Entry& entry);

  Scene& _scene;
  IAssetSource& _assets;
  std::map<std::type_index, Entry> _screens;
  std::array<UILayer, 4> _layers;
};

}  // namespace kelpo
