#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/stage/Component.h"
#include "engine/stage/Handle.h"

namespace kelpo {

class RectTransform;
class Scene;
class Stage;
class Transform;

// What an object keeps when it gets another parent: its place in the world, or relative to the parent.
enum class Keep { WorldPlace, LocalPlace };

// An object on the stage: a name, a place, components that say what it does, and children that move with it.
// It is owned by its parent, or by its scene.
class SceneObject final : public StageItem {
 public:
  ~SceneObject() override;

  const std::string& Name() const { return _name; }
  void SetName(std::string name) { _name = std::move(name); }
  std::string Path() const;  // "Panel/Bar/Fill"

  class Transform& Transform() const { return *_transform; }
  class RectTransform* RectTransform() const {  // null when it has none
    return _rect;
  }
  class Scene& Scene() const { return *_scene; }
  class Stage& Stage() const;

  bool IsActive() const { return _isActive; }              // its own setting
  bool IsActiveInTree() const { return _isActiveInTree; }  // it and all objects above it are active
  void SetActive(bool isActive);

  int Layer() const { return _layer; }  // 0 to 31; drawn by the cameras that show this layer
  void SetLayer(int layer);

  // The tree. An object at the top of its scene has no parent.
  SceneObject* Parent() const;
  void SetParent(SceneObject* parent, Keep keep = Keep::WorldPlace);  // null: to the top
  const std::vector<std::unique_ptr<SceneObject>>& Children() const { return _children; }
  bool IsWithin(const SceneObject& top) const;  // the same, or somewhere below it
  int SiblingIndex() const;
  void SetSiblingIndex(int index);  // clamped
  SceneObject& AddChild(std::string name);
  SceneObject* Find(std::string_view path);  // "Bar/Fill", "../Grip", "/Panel", "."; null when there is none
  SceneObject* FindBelow(std::string_view name);  // the first of that name; this object counts, too

  // Components. T can be any base class or interface of them.
  template <typename T>
  T& Add() {
    return static_cast<T&>(Add(ComponentType::Of<T>()));
  }
  Component& Add(const ComponentType& type);
  template <typename T>
  T* Get() const;  // null if there is none; a template can lack any component
  template <typename T>
  T& GetOrAdd() {
    T* known = Get<T>();
    return known != nullptr ? *known : Add<T>();
  }
  const std::vector<std::unique_ptr<Component>>& Components() const { return _components; }

  // On this object and all below it, from the top down.
  template <typename T>
  std::vector<T*> AllBelow(bool withInactive = false) const;
  template <typename T>
  T* GetBelow(bool withInactive = false) const;

  // Adds a copy of this object and all below it to `parent`. Handles that point into the original tree point
  // to the same place in the copy. The components wake once the whole copy is there.
  SceneObject& Clone(SceneObject& parent) const { return Clone(parent, _isActive); }
  SceneObject& Clone(SceneObject& parent, bool isActive) const;

  void Destroy() override;
  void DestroyNow() override;

 private:
  friend class Component;
  friend class RectTransform;
  friend class Scene;
  friend class Stage;
  friend class TreeCopy;

  SceneObject(std::string name, class Scene& scene);

  SceneObject* Child(std::string_view name) const;
  SceneObject& Adopt(std::unique_ptr<SceneObject> child);
  Component& Adopt(std::unique_ptr<Component> component);
  std::unique_ptr<SceneObject> Detach();
  void Remove(const Component& component);
  void KeepUntilFrameEnd(std::unique_ptr<StageItem> item);
  void EnterScene(class Scene& scene);
  void PlaceRects();  // updates the rectangles of this object and all below it
  void Refresh();     // updates IsActiveInTree, here and below, and switches components on or off

  std::string _name;
  class Scene* _scene;
  SceneObject* _parent = nullptr;
  std::vector<std::unique_ptr<SceneObject>> _children;
  std::vector<std::unique_ptr<Component>> _components;
  class Transform* _transform;
  class RectTransform* _rect = nullptr;
  int _layer = 0;
  bool _isActive = true;
  bool _isActiveInTree = false;
  bool _isDying = false;
};

template <typename T>
T* SceneObject::Get() const {
  for (const auto& component : _components) {
    if (auto* found = ComponentAs<T>(*component)) return found;
  }
  return nullptr;
}

template <typename T>
T* SceneObject::GetBelow(bool withInactive) const {
  if (!withInactive && !_isActiveInTree) return nullptr;
  if (T* found = Get<T>()) return found;
  for (const auto& child : _children) {
    if (T* found = child->GetBelow<T>(withInactive)) return found;
  }
  return nullptr;
}

template <typename T>
std::vector<T*> SceneObject::AllBelow(bool withInactive) const {
  std::vector<T*> all;
  const auto collect = [&](const auto& self, const SceneObject& object) -> void {
    if (!withInactive && !object._isActiveInTree) return;
    for (const auto& component : object._components) {
      if (auto* found = ComponentAs<T>(*component)) all.push_back(found);
    }
    for (const auto& child : object._children) self(self, *child);
  };
  collect(collect, *this);
  return all;
}

// Returns the object itself or the next one above it that has a component of this kind. Null if there is
// none, or if `object` is null.
template <typename T>
SceneObject* NextAbove(SceneObject* object) {
  while (object != nullptr && object->Get<T>() == nullptr) object = object->Parent();
  return object;
}

}  // namespace kelpo
