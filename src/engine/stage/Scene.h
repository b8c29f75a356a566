#pragma once

#include <memory>
#include <string>

#include "engine/stage/SceneObject.h"

namespace kelpo {

// Objects that come and go together, below one root.
class Scene {
 public:
  const std::string& Name() const { return _name; }
  SceneObject& Root() const { return *_root; }
  SceneObject& Add(std::string name) const { return _root->AddChild(std::move(name)); }

 private:
  friend class SceneObject;
  friend class Stage;
  friend class ObjectTemplate;

  // Without a stage it is the home of a template, where nothing ever wakes.
  explicit Scene(std::string name, class Stage* stage = nullptr);

  std::string _name;
  class Stage* _stage;
  std::unique_ptr<SceneObject> _root;
};

}  // namespace kelpo
