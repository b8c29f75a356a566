#pragma once

#include <memory>
#include <vector>

#include "engine/stage/SceneObject.h"
#include "ui/Models.h"

namespace kelpo {

// A view model and the objects that show it. The objects are destroyed with this.
class Screen {
 public:
  Screen(std::shared_ptr<IViewModel> viewModel, SceneObject& object);
  ~Screen();
  Screen(const Screen&) = delete;
  Screen& operator=(const Screen&) = delete;

  const std::shared_ptr<IViewModel> ViewModel;
  const Handle<SceneObject> Object;  // active while the view model is shown
  ModelBase& Model() const { return *ViewModel->GetModel(); }

 private:
  Disposable _showing;
};

// One layer of screens: a stack of which only the top is initialized. When the top is closed, the screen
// below is initialized again, with the same objects, unless it was disposed while it was covered.
class UILayer {
 public:
  bool IsEmpty() const { return _stack.empty(); }
  void Push(const std::shared_ptr<Screen>& screen, bool isShown = true);
  std::shared_ptr<IViewModel> Pop();  // returns the new top, or null
  void Clear();

 private:
  bool IsTop(const Screen* screen) const { return !_stack.empty() && _stack.back().get() == screen; }
  void Begin(bool isShown);
  void Remove();  // the top
  std::shared_ptr<IViewModel> Uncover();

  std::vector<std::shared_ptr<Screen>> _stack;
  Disposable _end;  // tells when the top ends by itself
};

}  // namespace kelpo
