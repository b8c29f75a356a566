#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <typeindex>
#include <vector>

#include "engine/stage/IAssetSource.h"
#include "engine/stage/Scene.h"
#include "ui/Models.h"

namespace kelpo {

// One layer of screens: a stack of which only the top is alive.
class UILayer {
 public:
  using MakeScreen = std::function<SceneObject&(IViewModel&)>;

  int Order = -1;               // the higher one is popped first
  bool UsePushPopLogic = true;  // or `PopView` leaves it alone
  int Height = 0;               // the higher one covers the lower one

  bool IsEmpty() const { return _stack.empty(); }
  void Push(std::shared_ptr<IViewModel> viewModel, const MakeScreen& makeScreen);
  std::shared_ptr<IViewModel> Pop();
  void Clear();

 private:
  struct Entry {
    std::shared_ptr<IViewModel> ViewModel;
    MakeScreen Make;
    CompositeDisposable Showing{};
  };
  void Begin();

  std::vector<std::shared_ptr<Entry>> _stack;
};

// Shows screens by the class of their view model.
class UIManager {
 public:
  // The scene is for screens alone: those of matches come and go.
  UIManager(Scene& scene, IAssetSource& assets);
  ~UIManager() { CloseAll(); }

  template <typename TViewModel>
  void Add(std::string screen, std::function<std::shared_ptr<TViewModel>()> make) {
    _screens[typeid(TViewModel)] = {std::move(screen), std::move(make)};
  }

  // The model of the new screen, alive; null when it failed, which the log tells.
  template <typename TViewModel>
  std::shared_ptr<typename TViewModel::ModelType> ShowView(const std::string& layer = "main") {
    const auto viewModel = Show(typeid(TViewModel), layer);
    if (viewModel == nullptr) return nullptr;
    return std::static_pointer_cast<typename TViewModel::ModelType>(viewModel->GetModel());
  }

  std::shared_ptr<IViewModel> PopView();
  void CloseAll();

 private:
  struct Screen {
    std::string Template;
    std::function<std::shared_ptr<IViewModel>()> Make;
  };
  std::shared_ptr<IViewModel> Show(std::type_index type, const std::string& layer);
  UILayer& Layer(const std::string& code);

  Scene& _scene;
  IAssetSource& _assets;
  std::map<std::type_index, Screen> _screens;
  std::vector<std::pair<std::string, std::unique_ptr<UILayer>>> _layers;  // the lowest first
};

}  // namespace kelpo
