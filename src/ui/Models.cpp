#include "ui/Models.h"

#include <exception>
#include <string>

#include "foundation/LogManager.h"
#include "foundation/TypeName.h"

namespace kelpo {

std::string Living::Says(const char* what) const {
  return std::string(Role()) + ": \"" + ShortName(GetTypeName(*this)) + "\"" + what;
}

// After an exception it still counts as initialized, so that Dispose ends what had been started.
void Living::Initialize() {
  if (IsInitialized) return Warn(LogOf<Living>(), Says(" is already initialized."));
  const auto self = shared_from_this();
  Trace(LogOf<Living>(), [this] { return Says(" is initializing..."); });
  _isOver = false;
  std::exception_ptr failure;
  try {
    OnInitialize();
  } catch (...) {
    failure = std::current_exception();
  }
  IsInitialized = true;
  Trace(LogOf<Living>(), [this] { return Says(" is initialized."); });
  if (failure != nullptr) std::rethrow_exception(failure);
  if (_isOver) Dispose();  // Dispose was called during OnInitialize
}

void Living::Dispose() {
  if (!IsInitialized) {
    _isOver = true;
    return Trace(LogOf<Living>(), [this] { return Says(" is already disposed."); });
  }
  if (std::exchange(_isEnding, true)) return;
  const auto self = shared_from_this();
  Trace(LogOf<Living>(), [this] { return Says(" is disposing..."); });
  std::exception_ptr failure;
  try {
    OnDispose();
  } catch (...) {
    failure = std::current_exception();
  }
  Alive.Clear();
  _isEnding = false;
  IsInitialized = false;
  Trace(LogOf<Living>(), [this] { return Says(" is disposed."); });
  if (failure != nullptr) std::rethrow_exception(failure);
}

void Living::Run(ICoroutineManager& routines, Coroutine routine) {
  const std::uint64_t tag = routines.NewCoroutineTag();
  Alive.Add(Disposable::Of([&routines, tag] { routines.KillCoroutines(tag); }));
  routines.RunCoroutine(std::move(routine), tag);
}

void IViewModel::FollowModel() {
  const auto& isAlive = GetModel()->IsInitialized;
  _modelsLife = When(isAlive).Subscribe([this](bool hasBegun) { hasBegun ? Initialize() : Hide(); });
  if (isAlive) Initialize();
}

void IViewModel::LeaveModel() {
  _modelsLife.Dispose();
  Hide();
}

void IViewModel::Hide() {
  const auto self = shared_from_this();
  IsShown = false;
  Dispose();  // also works during Initialize
}

}  // namespace kelpo
