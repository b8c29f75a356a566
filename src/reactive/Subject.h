#pragma once

#include "reactive/Observable.h"

namespace kelpo {

// The observers of a subject. Every change makes a new list, so while a value is sent, handlers may
// subscribe, unsubscribe, or destroy the owner of the subject.
class SubjectCore final : public IDisposable {
 public:
  using Observers = std::shared_ptr<const std::vector<RxObserverPtr>>;

  void OnNext(const void* value) const;
  void OnError(const std::exception_ptr& error);
  void OnCompleted();
  void Dispose() override;

  bool IsDisposed() const { return _isDisposed; }
  Observers CurrentObservers() const { return _observers; }  // null if there is none

  // Sends everything from now on. If the subject has ended, sends only its error or completion.
  static RxStream StreamOf(std::shared_ptr<SubjectCore> core);

 private:
  void Add(const RxObserverPtr& observer);
  void Remove(const RxObserverPtr& observer);
  Observers End();

  Observers _observers;
  std::exception_ptr _error;
  bool _isEnded = false;
  bool _isDisposed = false;
};

// A stream whose values are sent by calls of OnNext. It stores none: a value reaches those who are subscribed
// at that moment, in the order of subscription. Copies are the same subject.
template <typename T>
class Subject : public Observable<T> {
 public:
  Subject() : Subject(std::make_shared<SubjectCore>()) {}

  void OnNext(const T& value) const { _core->OnNext(&value); }
  void OnError(const std::exception_ptr& error) const { _core->OnError(error); }
  void OnCompleted() const { _core->OnCompleted(); }

  // Ends all subscriptions without calling their handlers.
  void Dispose() const { _core->Dispose(); }
  operator Disposable() const { return _core; }  // NOLINT: it can be added to a CompositeDisposable
  const std::shared_ptr<SubjectCore>& Core() const { return _core; }

 private:
  explicit Subject(std::shared_ptr<SubjectCore> core)
      : Observable<T>(SubjectCore::StreamOf(core)), _core(std::move(core)) {}

  std::shared_ptr<SubjectCore> _core;
};

}  // namespace kelpo
