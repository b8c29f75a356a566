#pragma once

#include <memory>
#include <vector>

#include "engine/stage/SceneObject.h"
#include "ui/Models.h"

namespace kelpo {

// A view model and the objects that show it. They go when nobody holds this any more.
class Screen {
 public:
  Screen(std::shared_ptr<IViewModel> viewModel, SceneObject& object);
  ~Screen();
  Screen(const Screen&) = delete;
  Screen& operator=(const Screen&) = delete;

  const std::shared_ptr<IViewModel> ViewModel;
  const Handle<SceneObject> Object;  // on while the view model is shown
  ModelBase& Model() const { return *ViewModel->GetModel(); }

 private:
  Disposable _showing;
};

// One layer of screens: a stack of which only the top is alive. What it covers begins again, with the same
// objects, once it has ended; unless it was told to end meanwhile.
class UILayer {
 public:
  bool IsEmpty() const { return _stack.empty(); }
  void Push(const std::shared_ptr<Screen>& screen, bool isShown = true);
  std::shared_ptr<IViewModel> Pop();  // gives what is on top then, or null
  void Clear();

 private:
  bool IsTop(const Screen* screen) const { return !_stack.empty() && _stack.back().get() == screen; }
  void Begin(bool isShown);
  void Remove();  // the top
  std::shared_ptr<IViewModel> Uncover();

  std::vector<std::shared_ptr<Screen>> _stack;
  Disposable _end;  // of the top, should it end by itself
};

}  // namespace kelpo
