#pragma once

#include <memory>

#include "engine/stage/IAssetSource.h"
#include "engine/stage/Scene.h"
#include "match/AntiCore.h"
#include "presentation/View.h"

namespace kelpo {

// The stage of one match: a scene of its own, where every view of that world gets its object. When it ends,
// everything on it has ended, and the world may go.
class ViewManager {
 public:
  ViewManager(AntiCore& core, Stage& stage, IAssetSource& assets);  // all three outlive it
  ViewManager(const ViewManager&) = delete;
  ViewManager& operator=(const ViewManager&) = delete;
  ~ViewManager();

  SceneObject& Root() const { return _scene.Root(); }

  // A component on an object of its own, for what is only heard.
  template <typename T>
  T& CreateSound() {
    return _scene.Add(std::string(TypeOf<T>().Name())).template Add<T>();
  }

 private:
  std::unique_ptr<Entity> Make(const Metatype& type);

  Stage& _stage;
  IAssetSource& _assets;
  Handle<SceneObject> _before;
  Scene& _scene;
};

}  // namespace kelpo
