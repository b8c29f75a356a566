#include "ui/Models.h"

#include <exception>
#include <string>

#include "foundation/LogManager.h"
#include "foundation/TypeName.h"

namespace kelpo {

std::string Initializable::Describe(const char* what) const {
  return std::string(Role()) + ": \"" + ShortName(GetTypeName(*this)) + "\"" + what;
}

// After an exception it still counts as initialized, so that Dispose ends what had been started.
void Initializable::Initialize() {
  if (IsInitialized) return Warn(LogOf<Initializable>(), Describe(" is already initialized."));
  const auto self = shared_from_this();
  Trace(LogOf<Initializable>(), [this] { return Describe(" is initializing..."); });
  _isCancelled = false;
  std::exception_ptr failure;
  try {
    OnInitialize();
  } catch (...) {
    failure = std::current_exception();
  }
  IsInitialized = true;
  Trace(LogOf<Initializable>(), [this] { return Describe(" is initialized."); });
  if (failure != nullptr) std::rethrow_exception(failure);
  if (_isCancelled) Dispose();  // Dispose was called during OnInitialize
}

void Initializable::Dispose() {
  if (!IsInitialized) {
    _isCancelled = true;
    return Trace(LogOf<Initializable>(), [this] { return Describe(" is already disposed."); });
  }
  if (std::exchange(_isEnding, true)) return;
  const auto self = shared_from_this();
  Trace(LogOf<Initializable>(), [this] { return Describe(" is disposing..."); });
  std::exception_ptr failure;
  try {
    OnDispose();
  } catch (...) {
    failure = std::current_exception();
  }
  Alive.Clear();
  _isEnding = false;
  IsInitialized = false;
  Trace(LogOf<Initializable>(), [this] { return Describe(" is disposed."); });
  if (failure != nullptr) std::rethrow_exception(failure);
}

void Initializable::Run(ICoroutineManager& routines, Coroutine routine) {
  const std::uint64_t tag = routines.NewCoroutineTag();
  Alive.Add(Disposable::Of([&routines, tag] { routines.KillCoroutines(tag); }));
  routines.RunCoroutine(std::move(routine), tag);
}

void IViewModel::FollowModel() {
  const auto& isAlive = GetModel()->IsInitialized;
  _modelSubscription =
      When(isAlive).Subscribe([this](bool isInitialized) { isInitialized ? Initialize() : Hide(); });
  if (isAlive) Initialize();
}

void IViewModel::LeaveModel() {
  _modelSubscription.Dispose();
  Hide();
}

void IViewModel::Hide() {
  const auto self = shared_from_this();
  IsShown = false;
  Dispose();  // also works during Initialize
}

}  // namespace kelpo
