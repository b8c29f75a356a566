#include "engine/stage/SceneObject.h"

#include <algorithm>
#include <stdexcept>

#include "engine/stage/RectTransform.h"
#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"

namespace kelpo {

namespace {

// A copy to iterate over: callbacks may change the original list. No item is freed before the frame ends.
template <typename T>
std::vector<T*> Snapshot(const std::vector<std::unique_ptr<T>>& items) {
  std::vector<T*> snapshot(items.size());
  std::transform(items.begin(), items.end(), snapshot.begin(), [](const auto& item) { return item.get(); });
  return snapshot;
}

template <typename T>
int IndexOf(const std::vector<std::unique_ptr<T>>& items, const T* item) {
  const auto found =
      std::find_if(items.begin(), items.end(), [&](const auto& known) { return known.get() == item; });
  return static_cast<int>(found - items.begin());
}

template <typename T>
std::unique_ptr<T> TakeOut(std::vector<std::unique_ptr<T>>& items, int index) {
  std::unique_ptr<T> item = std::move(items[index]);
  items.erase(items.begin() + index);
  return item;
}

}  // namespace

SceneObject::SceneObject(std::string name, class Scene& scene) : _name(std::move(name)), _scene(&scene) {
  _transform = &Add<class Transform>();
}

SceneObject::~SceneObject() = default;

Stage& SceneObject::Stage() const { return *_scene->_stage; }

std::string SceneObject::Path() const {
  const SceneObject* parent = Parent();
  return parent == nullptr ? _name : parent->Path() + '/' + _name;
}

SceneObject* SceneObject::Parent() const {
  const bool isAtTop = _parent == nullptr || _parent->_parent == nullptr;
  return isAtTop ? nullptr : _parent;
}

SceneObject& SceneObject::AddChild(std::string name) {
  SceneObject& child = Adopt(std::unique_ptr<SceneObject>(new SceneObject(std::move(name), *_scene)));
  child.Refresh();
  return child;
}

SceneObject& SceneObject::Adopt(std::unique_ptr<SceneObject> child) {
  child->_parent = this;
  return *_children.emplace_back(std::move(child));
}

std::unique_ptr<SceneObject> SceneObject::Detach() {
  std::unique_ptr<SceneObject> self = TakeOut(_parent->_children, SiblingIndex());
  _parent = nullptr;
  return self;
}

void SceneObject::SetParent(SceneObject* parent, Keep keep) {
  if (_parent == nullptr) throw std::logic_error("The root of a scene can't be moved.");
  if (parent == nullptr) parent = &_scene->Root();
  if (parent->IsWithin(*this)) throw std::logic_error("An object can't become a child of itself: " + Path());
  if (parent == _parent) return;

  const Matrix world = _transform->ToWorld();
  parent->Adopt(Detach());
  EnterScene(*parent->_scene);
  _transform->Invalidate();
  if (keep == Keep::WorldPlace) _transform->SetWorld(world);
  if (_rect != nullptr) _rect->Place();
  Refresh();
}

void SceneObject::PlaceRects() {
  if (_rect != nullptr) _rect->Place();
  for (const auto& child : _children) child->PlaceRects();
}

void SceneObject::EnterScene(class Scene& scene) {
  if (_scene == &scene) return;
  _scene = &scene;
  for (const auto& child : _children) child->EnterScene(scene);
}

bool SceneObject::IsWithin(const SceneObject& top) const {
  const SceneObject* object = this;
  while (object != nullptr && object != &top) object = object->_parent;
  return object != nullptr;
}

int SceneObject::SiblingIndex() const { return _parent == nullptr ? 0 : IndexOf(_parent->_children, this); }

void SceneObject::SetSiblingIndex(int index) {
  if (_parent == nullptr) return;
  auto& siblings = _parent->_children;
  const auto from = siblings.begin() + SiblingIndex();
  const auto to = siblings.begin() + std::clamp(index, 0, static_cast<int>(siblings.size()) - 1);
  if (from < to) {
    std::rotate(from, from + 1, to + 1);
  } else {
    std::rotate(to, from, from + 1);
  }
}

SceneObject* SceneObject::Find(std::string_view path) {
  SceneObject* object = this;
  if (path.starts_with('/')) {
    while (object->Parent() != nullptr) object = object->Parent();
  }
  while (!path.empty() && object != nullptr) {
    const std::string_view step = path.substr(0, path.find('/'));
    path.remove_prefix(std::min(path.size(), step.size() + 1));
    if (step.empty() || step == ".") continue;
    object = step == ".." ? object->Parent() : object->Child(step);
  }
  return object;
}

SceneObject* SceneObject::FindBelow(std::string_view name) {
  if (_name == name) return this;
  for (const auto& child : _children) {
    if (SceneObject* found = child->FindBelow(name)) return found;
  }
  return nullptr;
}

SceneObject* SceneObject::Child(std::string_view name) const {
  const auto child = std::find_if(_children.begin(), _children.end(),
                                  [&](const auto& known) { return known->_name == name; });
  return child == _children.end() ? nullptr : child->get();
}

void SceneObject::SetLayer(int layer) {
  if (layer < 0 || layer > 31) throw std::invalid_argument("Only layers 0 to 31 exist.");
  _layer = layer;
}

void SceneObject::SetActive(bool isActive) {
  _isActive = isActive;
  Refresh();
}

void SceneObject::Refresh() {
  const bool isActive =
      _isActive && !_isDying && (_parent == nullptr ? _scene->_stage != nullptr : _parent->_isActiveInTree);
  if (isActive == _isActiveInTree) return;
  _isActiveInTree = isActive;

  // If a callback activates or deactivates this object again, that call updates everything below, and the
  // rest of this one changes nothing.
  for (Component* component : Snapshot(_components)) component->Refresh();
  for (SceneObject* child : Snapshot(_children)) child->Refresh();
}

Component& SceneObject::Add(const ComponentType& type) {
  Component& component = Adopt(type.Make());
  if (&component == _rect) PlaceRects();
  component.Refresh();
  return component;
}

Component& SceneObject::Adopt(std::unique_ptr<Component> component) {
  component->_owner = this;
  if (&component->Type() == &ComponentType::Of<class RectTransform>()) {
    _rect = static_cast<class RectTransform*>(component.get());
  }
  return *_components.emplace_back(std::move(component));
}

void SceneObject::Remove(const Component& component) {
  if (&component == _rect) _rect = nullptr;
  KeepUntilFrameEnd(TakeOut(_components, IndexOf(_components, &component)));
}

void SceneObject::KeepUntilFrameEnd(std::unique_ptr<StageItem> item) {
  if (_scene->_stage != nullptr) _scene->_stage->KeepUntilFrameEnd(std::move(item));
}

void SceneObject::Destroy() { Stage().DestroyLater(*this); }

void SceneObject::DestroyNow() {
  if (_isDying) return;
  _isDying = true;
  Refresh();
  for (Component* component : Snapshot(_components)) component->Die();

  // Callbacks may add or remove children. A child that is already being destroyed is skipped.
  const auto isAlive = [](const auto& child) { return !child->_isDying; };
  for (auto child = _children.begin();
       (child = std::find_if(_children.begin(), _children.end(), isAlive)) != _children.end();) {
    (*child)->DestroyNow();
  }
  InvalidateHandles();
  if (_parent != nullptr) KeepUntilFrameEnd(Detach());
}

}  // namespace kelpo
