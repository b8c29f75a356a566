#pragma once

#include <functional>
#include <typeindex>
#include <unordered_map>

#include "engine/stage/SceneObject.h"
#include "entities/Events.h"

namespace kelpo {

// Values that an object provides to itself and all objects below it: one of each type.
//
//     SetContext(row, player.Profile->NetId());
//     ...
//     const auto whose = GetContext<NetId>(button);  // from the nearest object upwards that has one
class ContextContainer final : public Component {
 public:
  std::unordered_map<std::type_index, Value> Values;

  // Returns null if neither the object nor any above it has one.
  static const Value* Find(const SceneObject& object, std::type_index type);
};

// The nearest value from `object` upwards. If there is none, T::Default() or an empty T.
template <typename T>
T GetContext(const SceneObject& object) {
  if (const Value* value = ContextContainer::Find(object, typeid(T))) return value->As<T>();
  if constexpr (requires { T::Default(); }) {
    return T::Default();
  } else {
    return T{};
  }
}

template <typename T>
void SetContext(SceneObject& object, T value) {
  object.GetOrAdd<ContextContainer>().Values[typeid(T)] = Value(std::move(value));
}

// The number of an item in its collection, as the context of the child that shows the item.
struct DynamicJointInfo {
  int JointId = 0;
};

// Returns a handler for a rule that watches a collection. It keeps one child of `container` for each item:
// `addItem` creates it, or returns null for an item without one.
std::function<void(const CollectionEvent&)> FillWithCollection(
    SceneObject& container, std::function<SceneObject*(const Value& item)> addItem);

}  // namespace kelpo
