#pragma once

#include <memory>
#include <string_view>

#include "foundation/Subject.h"
#include "foundation/Value.h"

namespace kelpo {

class ReactiveObject;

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

 private:
  friend class ReactiveObject;

  virtual void Send(const RxObserver& observer) const = 0;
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
  ReactiveProperty* FindProperty(std::string_view name) const;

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
