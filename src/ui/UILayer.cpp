#include "ui/UILayer.h"

#include "engine/binding/Bindings.h"
#include "foundation/LogManager.h"

namespace kelpo {

Screen::Screen(std::shared_ptr<IViewModel> viewModel, SceneObject& object)
    : ViewModel(std::move(viewModel)), Object(&object) {
  object.GetOrAdd<DataSource>().Source = ViewModel;
  ViewModel->FollowModel();
  _showing = When(ViewModel->IsShown).Subscribe([object = Object](bool isShown) {
    if (object) object->SetActive(isShown);
  });
}

Screen::~Screen() {
  if (Object) Object->Destroy();
}

void UILayer::Push(const std::shared_ptr<Screen>& screen, bool isShown) {
  if (IsTop(screen.get())) return;
  std::erase(_stack, screen);
  const auto covered = _stack.empty() ? nullptr : _stack.back();
  _stack.push_back(screen);
  _end.Dispose();
  if (covered != nullptr && covered->Model().IsInitialized) covered->Model().Dispose();
  if (IsTop(screen.get())) Begin(isShown);  // the covered screen may have closed this one
}

void UILayer::Begin(bool isShown) {
  const auto screen = _stack.back();
  ModelBase& model = screen->Model();
  model.Initialize();
  if (!IsTop(screen.get())) {  // it has opened another screen above itself
    if (model.IsInitialized) model.Dispose();
  } else if (!model.IsInitialized) {  // it ended by itself, as it had nothing to show
    Remove();
    Uncover();
  } else {
    _end = When(model.IsInitialized).Subscribe([this, screen = screen.get()](bool) {
      if (!IsTop(screen)) return;
      Remove();
      Uncover();
    });
    screen->ViewModel->IsShown = isShown;
  }
}

void UILayer::Remove() {
  _end.Dispose();
  const auto gone = _stack.back();
  _stack.pop_back();
  if (gone->Model().IsInitialized) gone->Model().Dispose();
}

std::shared_ptr<IViewModel> UILayer::Uncover() {
  while (!_stack.empty() && _stack.back()->Model().IsCancelled()) _stack.pop_back();
  if (_stack.empty()) return nullptr;
  const auto viewModel = _stack.back()->ViewModel;
  Begin(true);
  return viewModel;
}

std::shared_ptr<IViewModel> UILayer::Pop() {
  if (_stack.empty()) return nullptr;
  Remove();
  return Uncover();
}

// A screen that fails when it's closed doesn't keep the others from being closed.
void UILayer::Clear() {
  while (!_stack.empty()) {
    try {
      Remove();
    } catch (const std::exception& error) {
      Error(LogOf<UILayer>(), "A screen failed while it was closed.", error);
    }
  }
}

}  // namespace kelpo
