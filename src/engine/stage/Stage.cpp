#include "engine/stage/Stage.h"

#include <algorithm>
#include <exception>
#include <utility>

#include "foundation/LogManager.h"

namespace kelpo {

namespace {

// Logs an exception from `work`, so that the other work still runs.
template <typename Work>
void Guard(const char* what, Work work) {
  try {
    work();
  } catch (const std::exception& error) {
    Error(LogOf<Stage>(), what, error);
  }
}

}  // namespace

Stage::Stage() { _activeScene = &AddScene("Main"); }

Stage::~Stage() {
  for (std::size_t i = 0; i < _scenes.size(); ++i) _scenes[i]->Root().DestroyNow();
  _destroyed.clear();
  _scenes.clear();
  while (!_systems.empty()) _systems.pop_back();
}

Scene& Stage::AddScene(std::string name) {
  _scenes.push_back(std::unique_ptr<Scene>(new Scene(std::move(name), this)));
  return *_scenes.back();
}

Scene* Stage::FindScene(std::string_view name) const {
  for (const auto& scene : _scenes) {
    if (scene->Name() == name) return scene.get();
  }
  return nullptr;
}

void Stage::UnloadScene(Scene& scene) { scene.Root().Destroy(); }

void Stage::RunFrame(TimeSpan elapsed) {
  Clock.Advance(elapsed);
  for (int step = 0; step < FrameStepCount; ++step) RunStep(static_cast<FrameStep>(step));
}

void Stage::RunStep(FrameStep step) {
  switch (step) {
    case FrameStep::Routines:
      RunPosted();
      Guard("A coroutine failed.", [this] { _routines.Update(Clock.Delta); });
      break;
    case FrameStep::Update:
      StartNew();
      CallAll(FrameCall::Update, &Component::OnUpdate);
      break;
    case FrameStep::LateUpdate:
      StartNew();
      CallAll(FrameCall::LateUpdate, &Component::OnLateUpdate);
      break;
    case FrameStep::Animation:
      CallAll(FrameCall::Animate, &Component::OnAnimate);
      break;
    case FrameStep::FrameEnd:
      CallAll(FrameCall::FrameEnd, &Component::OnFrameEnd);
      break;
    case FrameStep::Drawn:
      CallAll(FrameCall::Drawn, &Component::OnDrawn);
      break;
    default:
      break;
  }
  auto& work = _work[static_cast<int>(step)];
  for (std::size_t i = 0; i < work.size(); ++i) Guard("A step of the frame failed.", work[i]);
  if (step == FrameStep::FrameEnd) DestroyMarked();
}

void Stage::Every(FrameStep step, std::function<void()> work) {
  _work[static_cast<int>(step)].push_back(std::move(work));
}

void Stage::Post(std::function<void()> work) {
  const std::lock_guard lock(_postedLock);
  _posted.push_back(std::move(work));
}

void Stage::RunPosted() {
  std::vector<std::function<void()>> posted;
  {
    const std::lock_guard lock(_postedLock);
    posted.swap(_posted);
  }
  for (const auto& work : posted) Guard("Posted work failed.", work);
}

void Stage::AddCalls(Component& component) {
  if (!component._isStarted) _new.emplace_back(&component);
  for (int kind = 0; kind < FrameCallCount; ++kind) {
    if (!component.Type().Overrides(static_cast<FrameCall>(kind))) continue;
    component._callIndices[kind] = static_cast<std::uint32_t>(_calls[kind].size());
    _calls[kind].push_back(&component);
  }
}

void Stage::RemoveCalls(Component& component) {
  for (int kind = 0; kind < FrameCallCount; ++kind) {
    if (component.Type().Overrides(static_cast<FrameCall>(kind))) {
      _calls[kind][component._callIndices[kind]] = nullptr;
    }
  }
}

void Stage::StartNew() {
  for (std::size_t i = 0; i < _new.size(); ++i) {
    Component* component = _new[i].Get();
    if (component == nullptr || !component->IsOn() || component->_isStarted) continue;
    component->_isStarted = true;
    component->Call(&Component::OnStart);
  }
  _new.clear();
}

void Stage::CallAll(FrameCall kind, Call call) {
  std::vector<Component*>& components = _calls[static_cast<int>(kind)];
  // Components added meanwhile are called from the next frame on.
  const std::size_t count = components.size();
  for (std::size_t i = 0; i < count; ++i) {
    if (components[i] != nullptr && components[i]->_isStarted) components[i]->Call(call);
  }

  std::uint32_t kept = 0;
  for (Component* component : components) {
    if (component == nullptr) continue;
    component->_callIndices[static_cast<int>(kind)] = kept;
    components[kept++] = component;
  }
  components.resize(kept);
}

void Stage::DestroyMarked() {
  for (std::size_t i = 0; i < _toDestroy.size(); ++i) {
    if (StageItem* item = _toDestroy[i].Item()) item->DestroyNow();
  }
  _toDestroy.clear();
  _destroyed.clear();

  const auto isUnloaded = [](const auto& scene) { return scene->Root().IsGone(); };
  if (std::all_of(_scenes.begin(), _scenes.end(), isUnloaded)) AddScene("Main");
  if (_activeScene->Root().IsGone()) {
    _activeScene = std::find_if_not(_scenes.begin(), _scenes.end(), isUnloaded)->get();
  }
  std::erase_if(_scenes, isUnloaded);
}

void Stage::Notify(AppChange change) {
  static constexpr Call calls[] = {&Component::OnPause, &Component::OnResume, &Component::OnFocusLost,
                                   &Component::OnFocusGained, &Component::OnQuit};
  std::vector<Component*> all;
  for (const auto& scene : _scenes) {
    const std::vector<Component*> found = scene->Root().AllBelow<Component>();
    all.insert(all.end(), found.begin(), found.end());
  }
  for (Component* component : all) {
    if (component->IsOn()) component->Call(calls[static_cast<int>(change)]);
  }
}

}  // namespace kelpo
