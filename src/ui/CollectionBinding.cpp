#include "ui/CollectionBinding.h"

#include <limits>
#include <stdexcept>

#include "engine/stage/SceneObject.h"
#include "foundation/TypeName.h"

namespace kelpo {

void CollectionBinding::OnWake() {
  for (const auto& pattern : Templates()) pattern->SetActive(false);
}

void CollectionBinding::WarmUp(SceneObject& object) {
  auto* list = object.Get<CollectionBinding>();
  const auto patterns = list == nullptr ? std::vector<Handle<SceneObject>>() : list->Templates();
  for (std::size_t i = 0; i < object.Children().size(); ++i) {
    SceneObject& child = *object.Children()[i];
    if (std::ranges::find(patterns, &child) == patterns.end()) WarmUp(child);
  }
  for (const auto& pattern : patterns) {
    for (int i = 0; i < list->TemplateInitialPoolCount; ++i) {
      const Copy copy{pattern, &pattern->Clone(object, false)};
      WarmUp(*copy.Object);
      list->_idle.push_back(copy);
    }
  }
}

void CollectionBinding::Fill() {
  _subscription.Dispose();
  while (!_shown.empty()) {
    Put(_shown.back());
    _shown.pop_back();
  }
  if (Items() == nullptr) return;
  for (int i = 0; i < Items->Count(); ++i) Show(i, (*Items())[i]);
  _subscription = Items->Changed().Subscribe([this](const ShownItems::Change& change) {
    if (change.What == ShownItems::Change::Added) return Show(change.Index, change.Changed);
    if (change.What == ShownItems::Change::Reset) return Fill();
    Put(_shown[static_cast<std::size_t>(change.Index)]);
    _shown.erase(_shown.begin() + change.Index);
  });
}

void CollectionBinding::Show(int index, const std::shared_ptr<ReactiveObject>& item) {
  SceneObject& pattern = PatternFor(*item);
  const auto idle = std::ranges::find_if(_idle, [&](const Copy& copy) { return copy.Pattern == &pattern; });
  const bool isNew = idle == _idle.end();
  const Copy copy = isNew ? Copy{&pattern, &pattern.Clone(Owner(), false)} : *idle;
  if (!isNew) _idle.erase(idle);
  _shown.insert(_shown.begin() + index, copy);
  copy.Object->SetSiblingIndex(index);
  copy.Object->GetOrAdd<DataSource>().Source = item;
  copy.Object->SetActive(true);
}

void CollectionBinding::Put(const Copy& copy) {
  if (!copy.Object) return;
  copy.Object->SetActive(false);
  copy.Object->GetOrAdd<DataSource>().Source = nullptr;
  copy.Object->SetSiblingIndex(std::numeric_limits<int>::max());  // behind those that are seen
  _idle.push_back(copy);
}

SceneObject& CollectionBinding::PatternFor(const ReactiveObject& item) const {
  const TypeDescriptor* type = Types().Find(typeid(item));
  std::string name = ShortName(TypeName(typeid(item)));
  for (; true; type = type->Base(), name = type == nullptr ? "" : std::string(type->Name())) {
    for (const auto& pattern : Templates()) {
      const auto* only = pattern->Get<Template>();
      if (only == nullptr || only->ViewModelTypeName() == name) return *pattern;
    }
    if (type == nullptr) throw std::runtime_error("Could not find any template matching type " + name);
  }
}

}  // namespace kelpo
