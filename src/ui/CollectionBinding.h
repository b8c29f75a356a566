#pragma once

#include <deque>
#include <vector>

#include "engine/binding/Bindings.h"
#include "ui/Collections.h"

namespace kelpo {

// Marks one of several patterns of a list: the one for view models of this class and its derived classes.
class Template final : public Component {
 public:
  Field<std::string> ViewModelTypeName{this, "ViewModelTypeName"};
};

// Shows a list: a copy of a pattern for each item, in the list's order, active while the item's view model is
// initialized. Patterns are objects of the same template. Copies that aren't needed any more are kept for
// later items.
class CollectionBinding final : public Component {
 public:
  Field<std::shared_ptr<const ShownItems>> Items{this, "Items", nullptr, &CollectionBinding::Fill};
  Field<std::vector<Handle<SceneObject>>> Templates{this, "Templates"};
  Field<int> TemplateInitialPoolCount{this, "TemplateInitialPoolCount"};  // copies made by WarmUp

  // Makes the first copies for all lists on this object and below, to save time when they are shown.
  static void WarmUp(SceneObject& object);

 private:
  struct Copy {
    Handle<SceneObject> Pattern{}, Object{};
    Disposable Life{};  // the subscription to the item that it shows
  };

  void OnWake() override;
  void OnDestroy() override { _subscription.Dispose(); }
  void Fill();
  void Show(int index, const std::shared_ptr<ReactiveObject>& item);
  Copy GetCopy(SceneObject& pattern);
  void ReturnCopy(Copy copy);
  SceneObject& PatternFor(const ReactiveObject& item) const;

  Disposable _subscription;
  std::vector<Copy> _shown;
  std::deque<Copy> _idle;
};

}  // namespace kelpo
