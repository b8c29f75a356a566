#pragma once

#include <functional>
#include <memory>
#include <string_view>
#include <utility>
#include <vector>

#include "foundation/Value.h"
#include "reactive/Subject.h"

namespace kelpo {

class ReactiveObject;
class ReactiveProperty;

// What a computed property read when it was last worked out. It hears of each change of these.
class ReactiveReads {
 public:
  explicit ReactiveReads(std::function<void()> changed) : _changed(std::move(changed)) {}

  // For whoever can be read: somebody is working something out just now, and wants to know of his changes.
  static bool IsNoting() { return Noting::_current != nullptr; }
  static void Note(const std::shared_ptr<SubjectCore>& changes);

  // While this is there, all that is read is noted, and what was noted before is forgotten.
  class Noting {
   public:
    explicit Noting(ReactiveReads& reads)
        : _before(std::exchange(reads._followed, {})), _reads(reads), _outer(std::exchange(_current, this)) {}
    ~Noting() { _current = _outer; }
    Noting(const Noting&) = delete;
    Noting& operator=(const Noting&) = delete;

   private:
    friend class ReactiveReads;

    std::vector<std::pair<std::shared_ptr<SubjectCore>, Disposable>> _before;
    ReactiveReads& _reads;
    Noting* _outer;
    static inline thread_local constinit Noting* _current = nullptr;
  };

 private:
  std::function<void()> _changed;
  std::vector<std::pair<std::shared_ptr<SubjectCore>, Disposable>> _followed;
};

// A value that others can watch, and that the bindings of a screen find by its name. See Reactive<T>.
class ReactiveProperty {
 public:
  ReactiveProperty(const ReactiveProperty&) = delete;
  ReactiveProperty& operator=(const ReactiveProperty&) = delete;
  virtual ~ReactiveProperty();

  std::string_view Name() const { return _name; }
  virtual Value GetValue() const = 0;
  virtual void SetValue(const Value& value) = 0;

  // The address of the value, after each change.
  RxStream Changes() const;

 protected:
  ReactiveProperty(ReactiveObject* owner, const char* name);

  void Report() const;
  void NoteRead() const {
    if (ReactiveReads::IsNoting()) Changes(), ReactiveReads::Note(_changes);
  }

 private:
  friend class ReactiveObject;
  friend class ReactiveReads;

  virtual void Send(const RxObserver& observer) const = 0;
  virtual void OnWatched() const {}  // by the first one who does
  void SendToAll() const;

  ReactiveObject* _owner;
  const char* _name;
  ReactiveProperty* _next;                        // of the same owner
  mutable std::shared_ptr<SubjectCore> _changes;  // once somebody has asked for them
};

// What has properties that others can watch: a model, a view model, what a room knows.
class ReactiveObject {
 public:
  ReactiveObject(const ReactiveObject&) = delete;
  ReactiveObject& operator=(const ReactiveObject&) = delete;
  virtual ~ReactiveObject();

  // Each property that changes. Whoever listens here hears of it before those who watch the property.
  Observable<const ReactiveProperty*> PropertyChanged() const;

  // Null when there is none of that name.
  virtual ReactiveProperty* FindProperty(std::string_view name) const;

 protected:
  ReactiveObject();

  // Tells everybody that a property has changed: by itself when it is assigned, and by hand when it is
  // computed from something that has changed.
  virtual void OnPropertyChanged(const ReactiveProperty& property);

 private:
  friend class ReactiveProperty;

  ReactiveProperty* _properties = nullptr;
  std::shared_ptr<SubjectCore> _propertyChanged;
};

}  // namespace kelpo
