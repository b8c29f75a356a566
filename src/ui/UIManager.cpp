#include "ui/UIManager.h"

#include "engine/binding/Bindings.h"
#include "engine/stage/ObjectTemplate.h"
#include "engine/widgets/Canvas.h"
#include "foundation/LogManager.h"

namespace kelpo {

void UILayer::Push(std::shared_ptr<IViewModel> viewModel, const MakeScreen& makeScreen) {
  const auto covered = _stack.empty() ? nullptr : _stack.back()->ViewModel;
  viewModel->FollowModel();
  _stack.push_back(std::make_shared<Entry>(std::move(viewModel), makeScreen));
  if (covered != nullptr) covered->GetModel()->Dispose();
  Begin();
}

void UILayer::Begin() {
  const auto entry = _stack.back();
  IViewModel& viewModel = *entry->ViewModel;
  viewModel.GetModel()->Initialize();
  const Handle<SceneObject> screen = &entry->Make(viewModel);
  entry->Showing.Add(When(viewModel.IsShown).Subscribe([screen](bool isShown) {
    if (screen) screen->SetActive(isShown);
  }));
  entry->Showing.Add(When(viewModel.IsInitialized).Subscribe([this, screen, entry = entry.get()](bool) {
    if (screen) screen->Destroy();
    entry->Showing.Clear();
    if (!_stack.empty() && _stack.back().get() == entry) Pop();  // it ended by itself
  }));
  viewModel.IsShown = true;
}

std::shared_ptr<IViewModel> UILayer::Pop() {
  if (_stack.empty()) return nullptr;
  const auto gone = _stack.back();
  _stack.pop_back();
  gone->ViewModel->GetModel()->Dispose();
  while (!_stack.empty() && _stack.back()->ViewModel->GetModel()->IsOver()) _stack.pop_back();
  if (_stack.empty()) return nullptr;
  Begin();
  return _stack.back()->ViewModel;
}

void UILayer::Clear() {
  while (!_stack.empty()) {
    const auto gone = _stack.back();
    _stack.pop_back();
    gone->ViewModel->GetModel()->Dispose();
  }
}

UIManager::UIManager(Scene& scene, IAssetSource& assets) : _scene(scene), _assets(assets) {
  Layer("main");
  Layer("abovemain").Order = 1;
  Layer("aboveall").Order = 10;
  Layer("aboveall").UsePushPopLogic = false;
  Layer("system");
}

UILayer& UIManager::Layer(const std::string& code) {
  for (const auto& [known, layer] : _layers) {
    if (known == code) return *layer;
  }
  UILayer& layer = *_layers.emplace_back(code, std::make_unique<UILayer>()).second;
  layer.Height = static_cast<int>(_layers.size());
  return layer;
}

std::shared_ptr<IViewModel> UIManager::Show(std::type_index type, const std::string& code) {
  try {
    const Screen& screen = _screens.at(type);
    const auto found = _assets.Find<ObjectTemplate>(screen.Template);
    if (found == nullptr) throw std::runtime_error("There is no template \"" + screen.Template + "\".");
    UILayer& layer = Layer(code);
    const auto viewModel = screen.Make();
    layer.Push(viewModel, [this, found, &layer](IViewModel& shown) -> SceneObject& {
      SceneObject& object = found->Object().Clone(_scene.Root(), false);
      if (auto* canvas = object.Get<Canvas>()) canvas->Order = layer.Height;
      object.GetOrAdd<DataSource>().Source = shown.shared_from_this();
      return object;
    });
    return viewModel;
  } catch (const std::exception& error) {
    Error(LogOf<UIManager>(), "Unable to show view!", error);
    return nullptr;
  }
}

std::shared_ptr<IViewModel> UIManager::PopView() {
  UILayer* top = nullptr;
  for (const auto& [code, layer] : _layers) {
    const bool counts = layer->UsePushPopLogic && !layer->IsEmpty();
    if (counts && (top == nullptr || layer->Order > top->Order)) top = layer.get();
  }
  return top == nullptr ? nullptr : top->Pop();
}

void UIManager::CloseAll() {
  for (std::size_t i = 0; i < _layers.size(); ++i) _layers[i].second->Clear();
}

}  // namespace kelpo
