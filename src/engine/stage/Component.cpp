#include "engine/stage/Component.h"

#include <utility>

#include "engine/stage/SceneObject.h"
#include "engine/stage/Stage.h"
#include "foundation/LogManager.h"

namespace kelpo {

const Clock& Component::Time() const { return _owner->Stage().Clock; }

void Component::SetEnabled(bool isEnabled) {
  _isEnabled = isEnabled;
  Refresh();
}

void Component::Refresh() {
  if (!_isAwake && !_isDying && _owner->IsActiveInTree()) {
    _isAwake = true;
    Call(&Component::OnWake);
  }
  if (!_owner->IsActiveInTree()) StopRoutines();

  const bool isOn = _isEnabled && !_isDying && _owner->IsActiveInTree();
  if (isOn == _isOn) return;
  _isOn = isOn;
  if (isOn) {
    _owner->Stage().AddCalls(*this);
    Call(&Component::OnEnable);
  } else {
    _owner->Stage().RemoveCalls(*this);
    Call(&Component::OnDisable);
  }
}

void Component::Destroy() { _owner->Stage().DestroyLater(*this); }

void Component::DestroyNow() {
  if (_isDying) return;
  Die();
  _owner->Remove(*this);
}

void Component::Die() {
  if (_isDying) return;
  _isDying = true;
  Refresh();
  StopRoutines();
  if (_isAwake) Call(&Component::OnDestroy);
  InvalidateHandles();
}

void Component::Run(Coroutine routine) {
  if (_isDying || !_owner->IsActiveInTree()) return;
  CoroutineManagerBase& routines = _owner->Stage()._routines;
  if (_routineTag == 0) _routineTag = routines.NewCoroutineTag();
  routines.RunCoroutine(std::move(routine), _routineTag);
}

void Component::StopRoutines() {
  if (_routineTag != 0) _owner->Stage()._routines.KillCoroutines(_routineTag);
}

void Component::Call(void (Component::*call)()) {
  try {
    (this->*call)();
  } catch (const std::exception& error) {
    LogFailure(error);
  }
}

void Component::LogFailure(const std::exception& error) const {
  Error(LogOf<Component>(), _type->Name() + " of " + _owner->Path() + " failed.", error);
}

}  // namespace kelpo
