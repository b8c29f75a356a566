#include "reactive/RxObserver.h"

#include <utility>

namespace kelpo {

RxObserver::RxObserver(RxObserverPtr target, Next next, Error error, Completed completed)
    : _target(std::move(target)),
      _next(std::move(next)),
      _error(std::move(error)),
      _completed(std::move(completed)) {}

void RxObserver::OnError(const std::exception_ptr& error) {
  if (_isEnded) return;
  const Sources sources = End();
  if (_error) {
    _error(error);
  } else if (_target != nullptr) {
    _target->OnError(error);
  } else {
    std::rethrow_exception(error);
  }
}

void RxObserver::OnCompleted() {
  if (_isEnded) return;
  const Sources sources = End();
  if (_completed) {
    _completed();
  } else if (_target != nullptr) {
    _target->OnCompleted();
  }
}

void RxObserver::Unsubscribe() { End(); }

// The caller keeps the returned sources while its handler runs. Their destructor disconnects them, even if
// the handler throws.
RxObserver::Sources RxObserver::End() {
  _isEnded = true;
  return std::move(_sources);
}

RxObserver::Sources::~Sources() {
  for (const auto& weak : Steps) {
    if (const auto step = weak.lock()) step->Unsubscribe();
  }
}

void RxObserver::AddDisposable(Disposable disposable) {
  if (!_isEnded) _sources.Others.push_back(std::move(disposable));
}

void RxObserver::AddUpstream(const RxObserverPtr& step) {
  std::erase_if(_sources.Steps, [](const auto& weak) {
    const auto earlier = weak.lock();
    return earlier == nullptr || earlier->IsEnded();
  });
  _sources.Steps.push_back(step);
}

}  // namespace kelpo
