#include "ui/UIManager.h"

#include <stdexcept>

#include "engine/stage/ObjectTemplate.h"
#include "engine/widgets/Canvas.h"
#include "foundation/LogManager.h"
#include "foundation/TypeName.h"
#include "ui/CollectionBinding.h"

namespace kelpo {

std::shared_ptr<Screen> UIManager::ScreenOf(Entry& entry) {
  const auto& [settings, make, single] = entry;
  if (single != nullptr) return single;
  const auto found = _assets.Find<ObjectTemplate>(settings.Template);
  if (found == nullptr) throw std::runtime_error("There is no template \"" + settings.Template + "\".");
  SceneObject& object = found->Object().Clone(_scene.Root(), false);
  if (auto* canvas = object.Get<Canvas>()) canvas->Order = static_cast<int>(settings.Layer) * 10;
  const auto screen = std::make_shared<Screen>(make(), object);
  if (settings.IsSingle) entry.Single = screen;
  return screen;
}

std::shared_ptr<IViewModel> UIManager::Show(std::type_index type, bool isShown) {
  try {
    const auto entry = _screens.find(type);
    if (entry == _screens.end()) throw std::runtime_error("The screen isn't registered.");
    const auto screen = ScreenOf(entry->second);
    _layers[static_cast<std::size_t>(entry->second.Settings.Layer)].Push(screen, isShown);
    return screen->ViewModel;
  } catch (const std::exception& error) {
    Error(LogOf<UIManager>(), "Unable to show view!", error);
    return nullptr;
  }
}

// Leaves out AboveAll: what is shown there belongs to the screens below.
std::shared_ptr<IViewModel> UIManager::PopView() {
  for (const UILayers first : {UILayers::AboveMain, UILayers::Main, UILayers::System}) {
    UILayer& layer = _layers[static_cast<std::size_t>(first)];
    if (!layer.IsEmpty()) return layer.Pop();
  }
  return nullptr;
}

void UIManager::CloseAll() {
  for (UILayer& layer : _layers) layer.Clear();
}

void UIManager::WarmUp() {
  for (auto& [type, entry] : _screens) {
    if (entry.Settings.IsSingle && entry.Settings.IsWarm) CollectionBinding::WarmUp(*ScreenOf(entry)->Object);
  }
}

void UIManager::ClearCache() {
  for (auto& [type, entry] : _screens) entry.Single = nullptr;
}

}  // namespace kelpo
