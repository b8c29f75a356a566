#include "presentation/ViewManager.h"

#include <string>

#include "engine/stage/ObjectTemplate.h"
#include "skeletons/FrameSkippingManager.h"

namespace kelpo {

namespace {

// Passes the callbacks of a view's object on to the view.
class ViewObject final : public Component {
 public:
  AnyView* Shown = nullptr;

 private:
  void OnUpdate() override { Shown->OnUpdate(); }
  void OnLateUpdate() override { Shown->OnLateUpdate(); }
  void OnDestroy() override { Shown->DestroySelf(); }
};

}  // namespace

ViewManager::ViewManager(AntiCore& core, Stage& stage, IAssetSource& assets)
    : _stage(stage),
      _assets(assets),
      _previousSceneRoot(&stage.ActiveScene().Root()),
      _scene(stage.AddScene("PVPView")) {
  stage.SetActiveScene(_scene);
  auto& skippedFrames = _scene.Add("FrameSkippingManager").Add<FrameSkippingManager>();
  core.Container.AddResolver<FrameSkippingManager>(
      [&skippedFrames](const Entity*) { return &skippedFrames; });
  core.Container.AddResolver<IAssetSource>([this](const Entity*) { return &_assets; });
  core.Container.AddResolver<ViewManager>([this](const Entity*) { return this; });
  core.Container.AddCtor(Metatype::Get<AnyView>(), [this](const Metatype& type) { return Make(type); });
}

ViewManager::~ViewManager() {
  _scene.Root().DestroyNow();
  if (_previousSceneRoot) _stage.SetActiveScene(_previousSceneRoot->Scene());
}

std::unique_ptr<Entity> ViewManager::Make(const Metatype& type) {
  std::unique_ptr<Entity> entity = type.Create();
  auto& view = static_cast<AnyView&>(*entity);
  const std::string name(type.Type.Name());
  const auto found = _assets.Find<ObjectTemplate>(view.TemplateName());
  SceneObject& object = found != nullptr ? found->Clone(_scene.Root()) : _scene.Add(name);
  object.SetName(name);
  try {
    view.AttachTo(object);
  } catch (...) {
    object.Destroy();
    throw;
  }
  object.Add<ViewObject>().Shown = &view;
  object.SetActive(true);  // OnDestroy is only called if the object was active once
  return entity;
}

}  // namespace kelpo
