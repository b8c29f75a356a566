#pragma once

#include <memory>
#include <stdexcept>
#include <string>

#include "client/rooms/RoomIdentity.h"
#include "engine/stage/IAssetSource.h"
#include "engine/stage/SceneObject.h"
#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"
#include "entities/Container.h"
#include "entities/Interfaces.h"
#include "entities/Property.h"
#include "presentation/ViewRules.h"
#include "reactive/CompositeDisposable.h"

namespace kelpo {

class AnyChild;
class Figure;
class FrameSkippingManager;
class RigSkeletonManager;
class Rnd;
struct LevelDef;
struct RigSide;

// Base of all views of a match. A view is an entity of the match's world that has an object on the stage,
// which is a copy of the view's template. When one of the two is destroyed, so is the other. An exception in
// a view is logged, and the match goes on.
//
//     // A bottle that breaks when somebody steps on it.
//     class BottleView final : public View<Bottle> {
//       Child<SpriteRenderer> Glass{this, "Glass"};
//
//       void Rules(ListenerContext& context) override {
//         const ViewRules rules(*this, context);
//         rules(1, [](const Bottle& it) { return it.Position; }).Do(&BottleView::MoveTo);
//         rules(2, [](const Bottle& it) { return it.SteppedOn; }).Do(&BottleView::Break);
//       }
//       void MoveTo(Vector2 place) { Place().SetPosition(place); }
//       void Break() { ... }
//     };
class AnyView : public Entity, public IListener, public IManagedLifetime {
 public:
  // Services for all views.
  Service<IAssetSource> Assets{this, "Assets"};
  Service<RigSkeletonManager> Skeletons{this, "Skeletons"};
  Service<RoomIdentity> Room{this, "Room"};
  Service<class Rnd> Rnd{this, "Rnd"};

  const struct LevelDef& LevelDef() const;
  SceneObject& Object() const { return *_object; }
  bool HasObject() const { return static_cast<bool>(_object); }
  Transform& Place() const { return _object->Transform(); }
  const Clock& Time() const { return _object->Stage().Clock; }
  template <typename T>
  T& The() const {  // the stage's single instance of T
    return _object->Stage().The<T>();
  }

  // The name of the template that the object is copied from. If there is none of that name, the object is
  // empty.
  virtual std::string TemplateName() const;

  void OnStart() override {}  // the model is set and the object exists; Rules is called afterwards
  void Rules(ListenerContext&) override {}
  virtual void OnEnd() {}  // the object still exists, until the end of this frame

  // Called once per frame while the object is active: OnUpdate for all views first, then OnLateUpdate.
  virtual void OnUpdate() {}
  virtual void OnLateUpdate() {}

 protected:
  CompositeDisposable Alive;  // subscriptions and other things that end with the view

  AnyView() = default;

  // Returns an asset that was loaded for the match, such as Asset<Sprite>("atlases_common/collector"). Throws
  // if it isn't loaded.
  template <typename T>
  std::shared_ptr<T> Asset(const std::string& name) const {
    if (auto asset = Assets->Find<T>(name)) return asset;
    throw std::runtime_error(name + " isn't loaded.");
  }

  // Gives a figure of this view its looks: a skeleton resource, which must be loaded already, or one side of
  // a hero.
  void Dress(Figure& figure, const std::string& skeleton);
  void Dress(Figure& figure, const RigSide& looks);

 private:
  friend class AnyChild;
  friend class ViewManager;

  void AttachTo(SceneObject& object);
  void OnFinish() final;

  Service<FrameSkippingManager> _skippedFrames{this, "SkippedFrames"};
  Handle<SceneObject> _object;
  AnyChild* _children = nullptr;
};

// A view of an entity, its Model. Pooled views get one model after the other.
template <typename TModel>
class View : public AnyView {
 public:
  using ModelType = TModel;
  Property<TModel*> Model{this, "Model"};

  void Rules(ListenerContext& context) override { ViewRules(*this, context); }

  // Called when the model is destroyed. It can still be read in this call; afterwards the view has no model.
  virtual void OnModelDestroyed() { DestroySelf(); }
};

// An object or component in the template of a view, by its path:
//
//     Child<SkeletonAnimation> Front{this, "Body/Front"};
//
// All are looked up when the view is created; if one is missing, the exception names it.
class AnyChild {
 public:
  AnyChild(const AnyChild&) = delete;
  AnyChild& operator=(const AnyChild&) = delete;
  virtual ~AnyChild() = default;

 protected:
  AnyChild(AnyView* view, const char* path) : _path(path), _next(view->_children) { view->_children = this; }

 private:
  friend class AnyView;
  virtual bool Find(SceneObject& object) = 0;

  const char* _path;
  AnyChild* _next;
};

template <typename T>
class Child final : public AnyChild {
 public:
  Child(AnyView* view, const char* path = ".") : AnyChild(view, path) {}

  T* operator->() const { return _found.operator->(); }
  T& operator*() const { return *_found; }
  explicit operator bool() const { return static_cast<bool>(_found); }

 private:
  bool Find(SceneObject& object) override {
    if constexpr (std::is_same_v<T, SceneObject>) {
      _found = &object;
    } else {
      _found = object.Get<T>();
    }
    return static_cast<bool>(_found);
  }

  Handle<T> _found;
};

}  // namespace kelpo
