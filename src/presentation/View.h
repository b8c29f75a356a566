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

// What is seen of a match: an entity of its world that has an object on the stage, a copy of the template of
// its name. When one of the two ends, so does the other. What fails in a view is logged and ends there: the
// match goes on.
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
  // What every view may use.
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
  T& The() const {  // what there is one of on the stage
    return _object->Stage().The<T>();
  }

  // Which template it is a copy of; where there is none of that name, its object is empty.
  virtual std::string TemplateName() const;

  void OnStart() override {}  // the model is set and the object stands; the rules come after it
  void Rules(ListenerContext&) override {}
  virtual void OnEnd() {}  // its object is still there: off right after it, and gone at the end of the frame

  // Once a frame, while its object is on. The second comes when all views have had the first.
  virtual void OnUpdate() {}
  virtual void OnLateUpdate() {}

 protected:
  CompositeDisposable Alive;  // what ends with it

  AnyView() = default;  // only what derives from it is made

  // What all of a match is loaded with; an error if it isn't there:
  // Asset<Sprite>("atlases_common/collector").
  template <typename T>
  std::shared_ptr<T> Asset(const std::string& name) const {
    if (auto asset = Assets->Find<T>(name)) return asset;
    throw std::runtime_error(name + " isn't loaded.");
  }

  // Gives a figure of this view its looks: those of a resource, which must be loaded by now, or one of a
  // hero's sides.
  void Dress(Figure& figure, const std::string& skeleton);
  void Dress(Figure& figure, const RigSide& looks);

 private:
  friend class AnyChild;
  friend class ViewManager;

  void Stand(SceneObject& object);
  void OnFinish() final;

  Service<FrameSkippingManager> _skippedFrames{this, "SkippedFrames"};
  Handle<SceneObject> _object;
  AnyChild* _children = nullptr;
};

// Shows one entity, or one after the other.
template <typename TModel>
class View : public AnyView {
 public:
  using ModelType = TModel;
  Property<TModel*> Model{this, "Model"};

  void Rules(ListenerContext& context) override { ViewRules(*this, context); }

  // The model ends. It can still be asked in this call; after it the view has none.
  virtual void OnModelDestroyed() { DestroySelf(); }
};

// Something that stands in the template of a view: Child<SkeletonAnimation> Front{this, "Body/Front"}. All
// are found when the view is made; one that isn't there is an error that names it.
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
