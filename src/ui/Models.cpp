#include "ui/Models.h"

namespace kelpo {

void Living::Initialize() {
  if (IsInitialized) return;
  _isOver = false;
  OnInitialize();
  IsInitialized = true;
}

void Living::Dispose() {
  if (!IsInitialized) {
    _isOver = true;
    return;
  }
  const auto self = shared_from_this();
  OnDispose();
  Alive.Clear();
  IsInitialized = false;
}

void Living::Run(ICoroutineManager& routines, Coroutine routine) {
  const std::uint64_t tag = routines.NewCoroutineTag();
  Alive.Add(Disposable::Of([&routines, tag] { routines.KillCoroutines(tag); }));
  routines.RunCoroutine(std::move(routine), tag);
}

void IViewModel::FollowModel() {
  _modelsLife =
      Follow(GetModel()->IsInitialized).Subscribe([this](bool isAlive) { isAlive ? Initialize() : Hide(); });
}

void IViewModel::LeaveModel() {
  _modelsLife.Dispose();
  Hide();
}

void IViewModel::Hide() {
  const auto self = shared_from_this();
  IsShown = false;
  Dispose();
}

}  // namespace kelpo
