#include "ui/CollectionBinding.h"

#include <cxxabi.h>

#include <limits>
#include <stdexcept>

#include "engine/stage/SceneObject.h"
#include "foundation/TypeName.h"

namespace kelpo {

namespace {

// Returns the base class; null if there is none, or several.
const std::type_info* BaseOf(const std::type_info& type) {
  const auto* derived = dynamic_cast<const abi::__si_class_type_info*>(&type);
  return derived == nullptr ? nullptr : derived->__base_type;
}

}  // namespace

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
    ReturnCopy(_shown.back());
    _shown.pop_back();
  }
  if (Items() == nullptr) return;
  for (int i = 0; i < Items->Count(); ++i) Show(i, (*Items())[i]);
  _subscription = Items->Changed().Subscribe([this](const ShownItems::Change& change) {
    if (change.What == ShownItems::Change::Added) return Show(change.Index, change.Changed);
    if (change.What == ShownItems::Change::Reset) return Fill();
    ReturnCopy(_shown[static_cast<std::size_t>(change.Index)]);
    _shown.erase(_shown.begin() + change.Index);
  });
}

// An item that can't be shown still has an entry in _shown, so that the indices fit.
void CollectionBinding::Show(int index, const std::shared_ptr<ReactiveObject>& item) {
  Copy copy;
  try {
    copy = GetCopy(PatternFor(*item));
  } catch (const std::exception& error) {
    LogFailure(error);
  }
  const auto* viewModel = dynamic_cast<const IViewModel*>(item.get());
  if (viewModel != nullptr) {
    copy.Life = When(viewModel->IsInitialized).Subscribe([object = copy.Object](bool isAlive) {
      if (object) object->SetActive(isAlive);
    });
  }
  _shown.insert(_shown.begin() + index, copy);
  if (!copy.Object) return;
  copy.Object->SetSiblingIndex(index);
  copy.Object->GetOrAdd<DataSource>().Source = item;
  copy.Object->SetActive(viewModel == nullptr || viewModel->IsInitialized);
}

CollectionBinding::Copy CollectionBinding::GetCopy(SceneObject& pattern) {
  const auto idle = std::ranges::find_if(_idle, [&](const Copy& copy) { return copy.Pattern == &pattern; });
  if (idle == _idle.end()) return {&pattern, &pattern.Clone(Owner(), false)};
  const Copy copy = *idle;
  _idle.erase(idle);
  return copy;
}

void CollectionBinding::ReturnCopy(Copy copy) {
  copy.Life.Dispose();
  if (!copy.Object) return;
  copy.Object->SetActive(false);
  copy.Object->GetOrAdd<DataSource>().Source = nullptr;
  copy.Object->SetSiblingIndex(std::numeric_limits<int>::max());  // after the visible ones
  _idle.push_back(copy);
}

// Returns the pattern for the item's class or for its nearest base class, or else the first pattern without a
// Template component.
SceneObject& CollectionBinding::PatternFor(const ReactiveObject& item) const {
  for (const std::type_info* type = &typeid(item); type != nullptr; type = BaseOf(*type)) {
    for (const auto& pattern : Templates()) {
      const auto* only = pattern->Get<Template>();
      if (only != nullptr && only->ViewModelTypeName() == ShortName(TypeName(*type))) return *pattern;
    }
  }
  for (const auto& pattern : Templates()) {
    if (pattern->Get<Template>() == nullptr) return *pattern;
  }
  throw std::runtime_error("Could not find any template matching type " + ShortName(GetTypeName(item)));
}

}  // namespace kelpo
