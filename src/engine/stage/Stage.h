#pragma once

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
  Routines,  // runs coroutines, and what was posted by other threads
  Update,
  LateUpdate,
  Animation,
  FrameEnd,  // at its end, objects marked by Destroy are destroyed
  Layout,
  Drawing,
  Drawn,
};
constexpr int FrameStepCount = 9;

// What happens to the application as a whole.
enum class AppChange { Paused, Resumed, FocusLost, FocusGained, Quitting };

// Runs the frames: holds the scenes with their objects, the clock, and the systems that work on them.
class Stage {
 public:
  Stage();
  Stage(const Stage&) = delete;
  Stage& operator=(const Stage&) = delete;
  ~Stage();

  class Clock Clock;

  void RunFrame(TimeSpan elapsed);

  // For loading that is done in small steps, one per frame: while true, several frames run for each one that
  // is drawn to the window.
  bool RunsExtraFrames = false;

  // False: assets are loaded in the frame that asks for them, without threads, so that each run is the same.
  // Set it before anything is loaded.
  bool LoadsInBackground = true;

  // False while quick reactions matter, as in a match. In menus, the mouse can leave the full screen for
  // another one, and without a graphics card, the frame rate drops while there is no input.
  bool ShowsMenu = false;

  // Runs `work` in every frame, after the components' callbacks of that step.
  void Every(FrameStep step, std::function<void()> work);

  // For timed work that belongs to no component.
  ICoroutineManager& Routines() { return _routines; }

  // Runs `work` on the main thread, in the next frame. Thread-safe.
  void Post(std::function<void()> work);

  // Adds an empty scene. A new stage already has one.
  Scene& AddScene(std::string name);
  Scene* FindScene(std::string_view name) const;
  void UnloadScene(Scene& scene);  // at the end of the frame
  Scene& ActiveScene() const { return *_activeScene; }
  void SetActiveScene(Scene& scene) { _activeScene = &scene; }
  const std::vector<std::unique_ptr<Scene>>& Scenes() const { return _scenes; }

  // A new object at the top of the active scene.
  SceneObject& Add(std::string name) { return _activeScene->Add(std::move(name)); }

  // Returns the stage's single instance of T, such as its painter: stage.The<Painter>(). It is created from
  // the stage at the first call, and destroyed after all objects.
  template <typename T>
  T& The() {
    static const std::size_t kind = _systemKinds++;
    if (kind >= _systemByKind.size()) _systemByKind.resize(kind + 1);
    if (_systemByKind[kind] == nullptr) {
      auto system = std::make_shared<T>(*this);
      _systemByKind[kind] = system.get();
      _systems.push_back(std::move(system));
    }
    return *static_cast<T*>(_systemByKind[kind]);
  }

  void Notify(AppChange change);  // calls OnPause, OnResume and so on of every component that is on

 private:
  friend class Component;
  friend class SceneObject;

  using Call = void (Component::*)();

  void AddCalls(Component& component);     // it was switched on
  void RemoveCalls(Component& component);  // it was switched off
  void KeepUntilFrameEnd(std::unique_ptr<StageItem> item) { _destroyed.push_back(std::move(item)); }
  void DestroyLater(const StageItem& item) { _toDestroy.emplace_back(&item); }

  void RunStep(FrameStep step);
  void CallAll(FrameCall kind, Call call);
  void StartNew();
  void RunPosted();
  void DestroyMarked();

  std::vector<std::unique_ptr<Scene>> _scenes;
  Scene* _activeScene = nullptr;

  std::array<std::vector<Component*>, FrameCallCount> _calls;  // null where one was switched off
  std::vector<Handle<Component>> _new;                         // on, but not started
  std::array<std::deque<std::function<void()>>, FrameStepCount> _work;
  CoroutineManagerBase _routines;

  std::vector<AnyHandle> _toDestroy;
  // Destroyed, but perhaps still in a callback; freed at the end of the frame.
  std::vector<std::unique_ptr<StageItem>> _destroyed;

  std::mutex _postedLock;
  std::vector<std::function<void()>> _posted;

  std::vector<std::shared_ptr<void>> _systems;
  std::vector<void*> _systemByKind;
  static inline std::size_t _systemKinds = 0;
};

}  // namespace kelpo
