#pragma once

#include <algorithm>
#include <array>
#include <cstddef>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

#include "engine/stage/Clock.h"
#include "engine/stage/Component.h"
#include "engine/stage/Handle.h"
#include "engine/stage/Scene.h"
#include "engine/stage/SceneObject.h"
#include "foundation/CoroutineManagerBase.h"
#include "foundation/TimeSpan.h"

namespace kelpo {

// A frame goes through these steps. Components get their calls in the step of that name.
enum class FrameStep {
  Input,
  Routines,  // and what other threads have posted
  Update,
  LateUpdate,
  Animation,
  FrameEnd,  // whatever was to be destroyed is gone after this
  Layout,
  Drawing,
  Drawn,
};
constexpr int FrameStepCount = 9;

// What happens to the application as a whole.
enum class AppChange { Paused, Resumed, FocusLost, FocusGained, Quitting };

// All that lives: scenes with their objects, the clock, and what works on them in every frame.
class Stage {
 public:
  Stage();
  Stage(const Stage&) = delete;
  Stage& operator=(const Stage&) = delete;
  ~Stage();

  class Clock Clock;

  void RunFrame(TimeSpan elapsed);

  // While something is made, a piece a frame, more frames than are seen pass by.
  bool IsHurried = false;

  // What is shown now needs few frames while nobody touches anything: a menu.
  bool IsCalm = false;

  // Does this in every frame, after what components do in that step.
  void Every(FrameStep step, std::function<void()> work);

  // For timed work that belongs to no component.
  ICoroutineManager& Routines() { return _routines; }

  // From any thread: does this on the main thread, in the next frame.
  void Post(std::function<void()> work);

  // A new, empty scene beside the others. The first one is there from the start.
  Scene& AddScene(std::string name);
  Scene* FindScene(std::string_view name) const;
  void UnloadScene(Scene& scene);  // at the end of the frame
  Scene& ActiveScene() const { return *_activeScene; }
  void SetActiveScene(Scene& scene) { _activeScene = &scene; }
  const std::vector<std::unique_ptr<Scene>>& Scenes() const { return _scenes; }

  // A new object at the top of the active scene.
  SceneObject& Add(std::string name) { return _activeScene->Add(std::move(name)); }

  // What there is one of on a stage, as its painter or its motions: stage.The<Motions>(). It is made
  // from the stage when somebody first asks for it, and ends after all objects.
  template <typename T>
  T& The() {
    static const std::size_t kind = _systemKinds++;
    if (kind >= _systemByKind.size()) _systemByKind.resize(kind + 1);
    if (_systemByKind[kind] == nullptr) {
      auto system = std::make_shared<T>(*this);
      _systemByKind.resize(std::max(_systemByKind.size(), _systemKinds));
      _systemByKind[kind] = system.get();
      _systems.push_back(std::move(system));
    }
    return *static_cast<T*>(_systemByKind[kind]);
  }

  void Tell(AppChange change);  // to every component that is on

 private:
  friend class Component;
  friend class SceneObject;

  using Call = void (Component::*)();

  void Begin(Component& component);  // it was switched on
  void End(Component& component);    // it was switched off
  void Bury(std::unique_ptr<StageItem> item) { _buried.push_back(std::move(item)); }
  void DestroyLater(const StageItem& item) { _doomed.emplace_back(&item); }

  void RunStep(FrameStep step);
  void CallAll(FrameCall kind, Call call);
  void StartNew();
  void RunPosted();
  void DestroyDoomed();

  std::vector<std::unique_ptr<Scene>> _scenes;
  Scene* _activeScene = nullptr;

  std::array<std::vector<Component*>, FrameCallCount> _calls;  // null where one was switched off
  std::vector<Handle<Component>> _new;                         // on, but not started
  std::array<std::deque<std::function<void()>>, FrameStepCount> _work;
  CoroutineManagerBase _routines;

  std::vector<AnyHandle> _doomed;
  std::vector<std::unique_ptr<StageItem>> _buried;  // gone, but perhaps still in a call of its own

  std::mutex _postedLock;
  std::vector<std::function<void()>> _posted;

  std::vector<std::shared_ptr<void>> _systems;
  std::vector<void*> _systemByKind;
  static inline std::size_t _systemKinds = 0;
};

}  // namespace kelpo
