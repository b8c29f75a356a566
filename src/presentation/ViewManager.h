#pragma once

#include <memory>

#include "engine/stage/IAssetSource.h"
#include "engine/stage/Scene.h"
#include "match/AntiCore.h"
#include "presentation/View.h"

namespace kelpo {

// The scene of one match, in which every view of the match's world gets its object. The destructor destroys
// all of them, so the world must be destroyed afterwards.
class ViewManager {
 public:
  ViewManager(AntiCore& core, Stage& stage, IAssetSource& assets);  // all three must outlive it
  ViewManager(const ViewManager&) = delete;
  ViewManager& operator=(const ViewManager&) = delete;
  ~ViewManager();

  SceneObject& Root() const { return _scene.Root(); }

  // Adds a component on an object of its own, for something that is only heard.
  template <typename T>
  T& CreateSound() {
    return _scene.Add(std::string(TypeOf<T>().Name())).template Add<T>();
  }

 private:
  std::unique_ptr<Entity> Make(const Metatype& type);

  Stage& _stage;
  IAssetSource& _assets;
  Handle<SceneObject> _previousSceneRoot;
  Scene& _scene;
};

}  // namespace kelpo
