#include <memory>
#include <vector>

#include "engine/stage/SceneObject.h"
#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"

namespace kelpo {

// Copies a tree. Meanwhile, each original points to its copy, so that handles can be redirected.
class TreeCopy {
 public:
  TreeCopy() = default;
  TreeCopy(const TreeCopy&) = delete;
  TreeCopy& operator=(const TreeCopy&) = delete;
  ~TreeCopy() {
    for (StageItem* original : _originals) original->_copy = nullptr;
  }

  std::unique_ptr<SceneObject> Make(SceneObject& original, Scene& scene) {
    std::unique_ptr<SceneObject> copy = CopyObject(original, scene);
    for (Component* component : _copies) {
      const ComponentType& type = component->Type();
      for (std::size_t i = 0; i < type.MemberCount(); ++i) type.Member(*component, i).FollowCopies();
    }
    return copy;
  }

 private:
  std::unique_ptr<SceneObject> CopyObject(SceneObject& original, Scene& scene) {
    std::unique_ptr<SceneObject> copy(new SceneObject(original._name, scene));
    copy->_isActive = original._isActive;
    copy->_layer = original._layer;
    Remember(original, *copy);
    for (const auto& component : original._components) {
      const bool isTransform = component.get() == original._transform;
      CopyFields(*component, isTransform ? *copy->_transform : copy->Adopt(component->Type().Make()));
    }
    for (const auto& child : original._children) copy->Adopt(CopyObject(*child, scene));
    return copy;
  }

  void CopyFields(Component& original, Component& copy) {
    copy._isEnabled = original._isEnabled;
    Remember(original, copy);
    _copies.push_back(&copy);
    const ComponentType& type = original.Type();
    for (std::size_t i = 0; i < type.MemberCount(); ++i)
      type.Member(copy, i).CopyFrom(type.Member(original, i));
  }

  void Remember(StageItem& original, StageItem& copy) {
    original._copy = &copy;
    _originals.push_back(&original);
  }

  std::vector<StageItem*> _originals;
  std::vector<Component*> _copies;
};

SceneObject& SceneObject::Clone(SceneObject& parent, bool isActive) const {
  TreeCopy copy;
  SceneObject& clone = parent.Adopt(copy.Make(const_cast<SceneObject&>(*this), *parent._scene));
  clone._isActive = isActive;
  clone.PlaceRects();
  clone.Refresh();
  return clone;
}

}  // namespace kelpo
