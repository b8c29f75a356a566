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

// The properties that a computed property read when it was last computed. Calls `changed` when one changes.
class ReactiveReads {
 public:
  explicit ReactiveReads(std::function<void()> changed) : _changed(std::move(changed)) {}

  // Each property calls these when it is read. If a computed property is being computed, it subscribes to the
  // changes of the one that is read.
  static bool IsRecording() { return Recording::_current != nullptr; }
  static void Record(const std::shared_ptr<SubjectCore>& changes);

  // While it exists, `reads` collects all properties that are read, and forgets those from before.
  class Recording {
   public:
    explicit Recording(ReactiveReads& reads)
        : _before(std::exchange(reads._followed, {})), _reads(reads), _outer(std::exchange(_current, this)) {}
    ~Recording() { _current = _outer; }
    Recording(const Recording&) = delete;
    Recording& operator=(const Recording&) = delete;

   private:
    friend class ReactiveReads;

    std::vector<std::pair<std::shared_ptr<SubjectCore>, Disposable>> _before;
    ReactiveReads& _reads;
    Recording* _outer;
    static inline thread_local constinit Recording* _current = nullptr;
  };

 private:
  std::function<void()> _changed;
  std::vector<std::pair<std::shared_ptr<SubjectCore>, Disposable>> _followed;
};

// A value whose changes can be watched, and that the bindings of a screen find by its name. See Reactive<T>.
class ReactiveProperty {
 public:
  ReactiveProperty(const ReactiveProperty&) = delete;
  ReactiveProperty& operator=(const ReactiveProperty&) = delete;
  virtual ~ReactiveProperty();

  std::string_view Name() const { return _name; }
  virtual Value GetValue() const = 0;
  virtual void SetValue(const Value& value) = 0;

  // Sends the address of the value after each change.
  RxStream Changes() const;

 protected:
  ReactiveProperty(ReactiveObject* owner, const char* name);

  void Report() const;
  void RecordRead() const {
    if (!ReactiveReads::IsRecording()) return;
    if (_changes == nullptr) _changes = std::make_shared<SubjectCore>();
    ReactiveReads::Record(_changes);
  }

 private:
  friend class ReactiveObject;
  friend class ReactiveReads;

  virtual void Send(const RxObserver& observer) const = 0;
  virtual void OnWatched() const {}  // called by Changes()
  void SendToAll() const;

  ReactiveObject* _owner;
  const char* _name;
  ReactiveProperty* _next;                        // the owner's next property
  mutable std::shared_ptr<SubjectCore> _changes;  // null until it is first needed
};

// Base class for objects with reactive properties: models, view models, the contexts of a room.
class ReactiveObject {
 public:
  ReactiveObject(const ReactiveObject&) = delete;
  ReactiveObject& operator=(const ReactiveObject&) = delete;
  virtual ~ReactiveObject();

  // Sends each property that changes, before the observers of the property itself are notified.
  Observable<const ReactiveProperty*> PropertyChanged() const;

  // Null if there is none of that name.
  virtual ReactiveProperty* FindProperty(std::string_view name) const;

 protected:
  ReactiveObject();

  // Notifies all observers of a changed property. This happens by itself when a property is assigned. Call it
  // yourself for a computed property that also depends on plain data, when that has changed.
  virtual void OnPropertyChanged(const ReactiveProperty& property);

 private:
  friend class ReactiveProperty;

  ReactiveProperty* _properties = nullptr;
  std::shared_ptr<SubjectCore> _propertyChanged;
};

}  // namespace kelpo
