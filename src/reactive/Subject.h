#pragma once

#include "reactive/Observable.h"

namespace kelpo {

// Who listens to a subject. Every change makes a new list, so a delivery goes on undisturbed while
// observers come and leave, or destroy whoever owns the subject.
class SubjectCore final : public IDisposable {
 public:
  using Observers = std::shared_ptr<const std::vector<RxObserverPtr>>;

  void OnNext(const void* value) const;
  void OnError(const std::exception_ptr& error);
  void OnCompleted();
  void Dispose() override;

  bool IsDisposed() const { return _isDisposed; }
  Observers Present() const { return _observers; }  // null when nobody listens

  // All that comes from now on; of a subject that has ended, only how it ended.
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

// A stream that is fed by hand. It keeps nothing: a value reaches those who are subscribed at that
// moment, in the order they came. Copies are the same subject.
template <typename T>
class Subject : public Observable<T> {
 public:
  Subject() : Subject(std::make_shared<SubjectCore>()) {}

  void OnNext(const T& value) const { _core->OnNext(&value); }
  void OnError(const std::exception_ptr& error) const { _core->OnError(error); }
  void OnCompleted() const { _core->OnCompleted(); }

  // Lets go of all observers without a word.
  void Dispose() const { _core->Dispose(); }
  operator Disposable() const { return _core; }  // NOLINT: it can be added to a CompositeDisposable
  const std::shared_ptr<SubjectCore>& Core() const { return _core; }

 private:
  explicit Subject(std::shared_ptr<SubjectCore> core)
      : Observable<T>(SubjectCore::StreamOf(core)), _core(std::move(core)) {}

  std::shared_ptr<SubjectCore> _core;
};

}  // namespace kelpo
