#include "engine/stage/Scene.h"

#include <utility>

namespace kelpo {

Scene::Scene(std::string name, class Stage* stage)
    : _name(std::move(name)), _stage(stage), _root(new SceneObject("", *this)) {
  if (_stage != nullptr) _root->Refresh();
}

}  // namespace kelpo
