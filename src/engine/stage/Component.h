#pragma once

#include <array>
#include <cstdint>
#include <exception>
#include <memory>
#include <string_view>

#include "engine/stage/ComponentEvent.h"
#include "engine/stage/ComponentType.h"
#include "engine/stage/Field.h"
#include "engine/stage/Handle.h"
#include "foundation/Coroutine.h"
#include "foundation/TypeRegistry.h"

namespace kelpo {

class Clock;
class SceneObject;

// What an object on the stage can do. Derive from it, declare what templates and bindings may use
// (Field.h shows how) and override the calls that you need. Objects make their components, without
// arguments; a constructor touches nothing outside.
//
// A component wakes once, when its object is first active in the tree. It is on while it is enabled
// on such an object, and starts before its first update. Any call may destroy anything, its own
// object too. An error that leaves a call is logged, and the frame goes on.
class Component : public StageItem {
 public:
  SceneObject& Owner() const { return *_owner; }
  const Clock& Time() const;

  bool IsEnabled() const { return _isEnabled; }
  void SetEnabled(bool isEnabled);
  bool IsOn() const { return _isOn; }  // enabled, on an object that is active in the tree

  void Destroy() override;
  void DestroyNow() override;

  // Runs a routine until it ends, or until the object is switched off or destroyed.
  void Run(Coroutine routine);
  void StopRoutines();

  // What the class declares, by name; null when there is no such thing.
  AnyField* FindField(std::string_view name) { return Find<AnyField>(name); }
  AnyComponentEvent* FindEvent(std::string_view name) { return Find<AnyComponentEvent>(name); }
  Operation* FindOperation(std::string_view name) { return Find<Operation>(name); }
  const ComponentType& Type() const { return *_type; }

  // Writes to the log that a call of this component failed.
  void LogFailure(const std::exception& error) const;

 protected:
  Component() = default;

  virtual void OnWake() {}
  virtual void OnEnable() {}
  virtual void OnStart() {}
  virtual void OnUpdate() {}
  virtual void OnLateUpdate() {}
  virtual void OnAnimate() {}   // all updates are done: only how things look changes now
  virtual void OnFrameEnd() {}  // animations and tweens are done, nothing is drawn yet
  virtual void OnDrawn() {}     // the picture stands, lines can be added
  virtual void OnDisable() {}
  virtual void OnDestroy() {}  // only of what woke

  // Of the whole application, to components that are on.
  virtual void OnPause() {}
  virtual void OnResume() {}
  virtual void OnFocusLost() {}
  virtual void OnFocusGained() {}
  virtual void OnQuit() {}

 private:
  friend class ComponentType;
  friend class SceneObject;
  friend class Stage;
  friend class TreeCopy;

  template <typename Member>
  Member* Find(std::string_view name) {
    return dynamic_cast<Member*>(_type->FindMember(*this, name));
  }

  void Refresh();  // wakes it, switches it on or off, as its object and its own state say
  void Die();
  void Call(void (Component::*call)());

  SceneObject* _owner = nullptr;
  const ComponentType* _type = nullptr;
  std::uint64_t _routineTag = 0;
  std::array<std::uint32_t, FrameCallCount> _callPlaces{};  // where it stands in the stage's lists
  bool _isEnabled = true;
  bool _isAwake = false;
  bool _isOn = false;
  bool _isStarted = false;
  bool _isDying = false;
};

template <typename T>
const ComponentType& ComponentType::Of() {
  static const ComponentType type(
      TypeOf<T>().Name(), [] { return std::unique_ptr<Component>(new T); }, CallsOf<T>());
  return type;
}

// What T only inherits is a member of Component; what it overrides is its own, or can't be reached.
template <typename T>
constexpr unsigned ComponentType::CallsOf() {
  using Call = void (Component::*)();
  unsigned calls = 0;
  const auto add = [&calls](FrameCall call) { calls |= 1U << static_cast<int>(call); };
  if constexpr (!requires { requires std::is_same_v<decltype(&T::OnUpdate), Call>; }) add(FrameCall::Update);
  if constexpr (!requires { requires std::is_same_v<decltype(&T::OnLateUpdate), Call>; })
    add(FrameCall::LateUpdate);
  if constexpr (!requires { requires std::is_same_v<decltype(&T::OnAnimate), Call>; })
    add(FrameCall::Animate);
  if constexpr (!requires { requires std::is_same_v<decltype(&T::OnFrameEnd), Call>; })
    add(FrameCall::FrameEnd);
  if constexpr (!requires { requires std::is_same_v<decltype(&T::OnDrawn), Call>; }) add(FrameCall::Drawn);
  return calls;
}

}  // namespace kelpo
