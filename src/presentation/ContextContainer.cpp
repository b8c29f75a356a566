#include "presentation/ContextContainer.h"

namespace kelpo {

const Value* ContextContainer::Find(const SceneObject& object, std::type_index type) {
  for (const SceneObject* at = &object; at != nullptr; at = at->Parent()) {
    const auto* context = at->Get<ContextContainer>();
    if (context == nullptr) continue;
    if (const auto found = context->Values.find(type); found != context->Values.end()) return &found->second;
  }
  return nullptr;
}

std::function<void(const CollectionEvent&)> FillWithCollection(
    SceneObject& container, std::function<SceneObject*(const Value& item)> addItem) {
  return [&container, addItem = std::move(addItem)](const CollectionEvent& event) {
    if (event.Change == CollectionChange::Added) {
      if (SceneObject* child = addItem(event.Item)) SetContext(*child, DynamicJointInfo{event.JointId});
      return;
    }
    const bool isCleared = event.Change == CollectionChange::Cleared;
    for (const auto& child : container.Children()) {
      if (isCleared || GetContext<DynamicJointInfo>(*child).JointId == event.JointId) child->Destroy();
    }
  };
}

}  // namespace kelpo
