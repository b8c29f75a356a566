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

// The layers of screens. Each one covers those before it.
enum class UILayers { Main, AboveMain, AboveAll, System };

// How a screen is shown.
struct ScreenSettings {
  std::string Template;
  UILayers Layer = UILayers::Main;
  bool IsSingle = false;  // made only once: after it's closed, it is kept with its state and shown again
  bool IsWarm = false;    // for single ones: made by WarmUp, not when it's first shown
};

// Shows screens by the class of their view model.
class UIManager {
 public:
  // The scene is only for screens, and must outlive this. Scenes of matches come and go.
  UIManager(Scene& scene, IAssetSource& assets) : _scene(scene), _assets(assets) {}
  ~UIManager() { CloseAll(); }
  UIManager(const UIManager&) = delete;
  UIManager& operator=(const UIManager&) = delete;

  template <typename TViewModel>
  void Add(ScreenSettings settings, std::function<std::shared_ptr<TViewModel>()> make) {
    _screens[typeid(TViewModel)] = {std::move(settings), std::move(make)};
  }

  // Shows a screen and returns its model, initialized. Returns null if that failed; the log has the reason.
  template <typename TViewModel>
  std::shared_ptr<typename TViewModel::ModelType> ShowView() {
    return ModelOf<TViewModel>(Show(typeid(TViewModel), true));
  }
  // The same, but the screen is invisible until IsShown of its view model is set.
  template <typename TViewModel>
  std::shared_ptr<typename TViewModel::ModelType> PushView() {
    return ModelOf<TViewModel>(Show(typeid(TViewModel), false));
  }

  // Goes back: closes the top screen of the first layer that has one, in the order AboveMain, Main, System.
  // Returns the screen that this layer shows then, or null.
  std::shared_ptr<IViewModel> PopView();
  void CloseAll();

  void WarmUp();      // makes the screens with IsWarm; throws if one can't be made
  void ClearCache();  // releases all single screens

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
