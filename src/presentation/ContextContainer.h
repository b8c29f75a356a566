#pragma once

#include <functional>
#include <typeindex>
#include <unordered_map>

#include "engine/stage/SceneObject.h"
#include "entities/Events.h"

namespace kelpo {

// What an object tells all that is below it: one value of each type.
//
//     SetContext(row, player.Profile->NetId());
//     ...
//     const auto whose = GetContext<NetId>(button);  // of the nearest object from there upwards that has one
class ContextContainer final : public Component {
 public:
  std::unordered_map<std::type_index, Value> Values;

  static const Value* Find(const SceneObject& object, std::type_index type);  // null when nobody has one
};

// Where nobody has one, T::Default() or an empty one.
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

// The number by which a collection knows an item, as the context of the child that shows it.
struct DynamicJointInfo {
  int JointId = 0;
};

// For a rule that watches a collection: the container has a child for each item for which `addItem` makes
// one.
std::function<void(const CollectionEvent&)> FillWithCollection(
    SceneObject& container, std::function<SceneObject*(const Value& item)> addItem);

}  // namespace kelpo
