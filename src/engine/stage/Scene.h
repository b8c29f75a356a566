#pragma once

#include <memory>
#include <string>

#include "engine/stage/SceneObject.h"

namespace kelpo {

// Objects that are unloaded together, below one root.
class Scene {
 public:
  const std::string& Name() const { return _name; }
  SceneObject& Root() const { return *_root; }
  SceneObject& Add(std::string name) const { return _root->AddChild(std::move(name)); }

 private:
  friend class SceneObject;
  friend class Stage;
  friend class ObjectTemplate;

  // With a null stage it holds a template's objects, which never wake.
  explicit Scene(std::string name, class Stage* stage = nullptr);

  std::string _name;
  class Stage* _stage;
  std::unique_ptr<SceneObject> _root;
};

}  // namespace kelpo
