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

// A behaviour of an object on the stage. Derive from it, declare what templates and bindings may use (Field.h
// shows how) and override the callbacks that you need. Objects create their components, without arguments; a
// constructor must not touch anything outside.
//
// OnWake is called once, when the object is first active in the tree; OnStart before the first update. A
// component is on while it is enabled and its object is active in the tree. Any callback may destroy
// anything, even its own object. An exception from a callback is logged, and the frame goes on.
class Component : public StageItem {
 public:
  SceneObject& Owner() const { return *_owner; }
  const Clock& Time() const;

  bool IsEnabled() const { return _isEnabled; }
  void SetEnabled(bool isEnabled);
  bool IsOn() const { return _isOn; }  // enabled, on an object that is active in the tree

  void Destroy() override;
  void DestroyNow() override;

  // Runs a coroutine until it ends, or until the object is deactivated or destroyed.
  void Run(Coroutine routine);
  void StopRoutines();

  // Members that the class declares, by name; null if there is none.
  AnyField* FindField(std::string_view name) { return Find<AnyField>(name); }
  AnyComponentEvent* FindEvent(std::string_view name) { return Find<AnyComponentEvent>(name); }
  Operation* FindOperation(std::string_view name) { return Find<Operation>(name); }
  const ComponentType& Type() const { return *_type; }

  // Logs that a callback of this component failed.
  void LogFailure(const std::exception& error) const;

 protected:
  Component() = default;

  virtual void OnWake() {}
  virtual void OnEnable() {}
  virtual void OnStart() {}
  virtual void OnUpdate() {}
  virtual void OnLateUpdate() {}
  virtual void OnAnimate() {}   // after all updates; for what only changes the looks
  virtual void OnFrameEnd() {}  // after animations and tweens, before drawing
  virtual void OnDrawn() {}     // after drawing; lines can still be added (Painter::DrawLine)
  virtual void OnDisable() {}
  virtual void OnDestroy() {}  // only if OnWake was called

  // Changes of the whole application, for components that are on.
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

  void Refresh();  // wakes it or switches it on or off, depending on its own state and its object's
  void Die();
  void Call(void (Component::*call)());

  SceneObject* _owner = nullptr;
  const ComponentType* _type = nullptr;
  std::uint64_t _routineTag = 0;
  // Its index in each of the stage's lists of callbacks.
  std::array<std::uint32_t, FrameCallCount> _callIndices{};
  bool _isEnabled = true;
  bool _isAwake = false;
  bool _isOn = false;
  bool _isStarted = false;
  bool _isDying = false;
};

// Returns the component as a T, or null. For final classes, this is many times faster than a dynamic_cast.
template <typename T>
T* ComponentAs(Component& component) {
  if constexpr (std::is_final_v<T>) {
    return &component.Type() == &ComponentType::Of<T>() ? static_cast<T*>(&component) : nullptr;
  } else {
    return dynamic_cast<T*>(&component);
  }
}

template <typename T>
const ComponentType& ComponentType::Of() {
  static_assert(sizeof(T) <= 1 << 16, "ComponentMember stores its offset in 16 bits");
  static const ComponentType type(
      TypeOf<T>().Name(), [] { return std::unique_ptr<Component>(new T); }, CallsOf<T>());
  return type;
}

// A callback that T only inherits has the type of Component's member. One that T overrides has another type,
// or isn't accessible.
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
