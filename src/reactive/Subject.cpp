#include "reactive/Subject.h"

#include <utility>

namespace kelpo {

void SubjectCore::OnNext(const void* value) const {
  if (const Observers observers = _observers) {
    for (const auto& observer : *observers) observer->OnNext(value);
  }
}

void SubjectCore::OnError(const std::exception_ptr& error) {
  if (!_isEnded) _error = error;
  if (const Observers observers = End()) {
    for (const auto& observer : *observers) observer->OnError(error);
  }
}

void SubjectCore::OnCompleted() {
  if (const Observers observers = End()) {
    for (const auto& observer : *observers) observer->OnCompleted();
  }
}

void SubjectCore::Dispose() {
  _isDisposed = true;
  if (const Observers observers = End()) {
    for (const auto& observer : *observers) observer->Unsubscribe();
  }
}

SubjectCore::Observers SubjectCore::End() {
  _isEnded = true;
  return std::exchange(_observers, nullptr);
}

void SubjectCore::Add(const RxObserverPtr& observer) {
  auto observers = std::make_shared<std::vector<RxObserverPtr>>();
  if (_observers != nullptr) *observers = *_observers;
  observers->push_back(observer);
  _observers = std::move(observers);
}

void SubjectCore::Remove(const RxObserverPtr& observer) {
  if (_observers == nullptr) return;
  auto observers = std::make_shared<std::vector<RxObserverPtr>>(*_observers);
  std::erase(*observers, observer);
  _observers = observers->empty() ? nullptr : std::move(observers);
}

RxStream SubjectCore::StreamOf(std::shared_ptr<SubjectCore> core) {
  return RxStream([core = std::move(core)](const RxObserverPtr& observer) {
    if (core->_isDisposed) return observer->Unsubscribe();
    if (core->_error) return observer->OnError(core->_error);
    if (core->_isEnded) return observer->OnCompleted();

    core->Add(observer);
    observer->AddDisposable(Disposable::Of([weakCore = std::weak_ptr(core), weak = std::weak_ptr(observer)] {
      const auto subject = weakCore.lock();
      const auto leaving = weak.lock();
      if (subject != nullptr && leaving != nullptr) subject->Remove(leaving);
    }));
  });
}

}  // namespace kelpo
