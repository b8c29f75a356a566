#include "reactive/ReactiveObject.h"

#include <algorithm>

#include "reactive/RxExtensions.h"

namespace kelpo {

void ReactiveReads::Record(const std::shared_ptr<SubjectCore>& changes) {
  ReactiveReads& reads = Recording::_current->_reads;
  const auto& before = Recording::_current->_before;
  const auto isSame = [&](const auto& followed) { return followed.first == changes; };
  if (std::ranges::any_of(reads._followed, isSame)) return;
  const auto known = std::ranges::find_if(before, isSame);
  reads._followed.emplace_back(
      changes, known != before.end()
                   ? known->second
                   : SubjectCore::StreamOf(changes).Subscribe([&reads](const void*) { reads._changed(); }));
}

ReactiveProperty::ReactiveProperty(ReactiveObject* owner, const char* name)
    : _owner(owner), _name(name), _next(owner->_properties) {
  owner->_properties = this;
}

ReactiveProperty::~ReactiveProperty() {
  if (_changes != nullptr) _changes->Dispose();
}

RxStream ReactiveProperty::Changes() const {
  RxExtensions::Check();
  if (_changes == nullptr) _changes = std::make_shared<SubjectCore>();
  OnWatched();
  return SubjectCore::StreamOf(_changes);
}

void ReactiveProperty::Report() const { _owner->OnPropertyChanged(*this); }

// Each observer gets the value that is current at its turn: an earlier observer may have changed it again, or
// destroyed the owner.
void ReactiveProperty::SendToAll() const {
  const auto changes = _changes;
  const auto observers = changes == nullptr ? nullptr : changes->CurrentObservers();
  if (observers == nullptr) return;
  for (const auto& observer : *observers) {
    if (changes->IsDisposed()) return;
    Send(*observer);
  }
}

ReactiveObject::ReactiveObject() : _propertyChanged(std::make_shared<SubjectCore>()) {}
ReactiveObject::~ReactiveObject() { _propertyChanged->Dispose(); }

Observable<const ReactiveProperty*> ReactiveObject::PropertyChanged() const {
  return Observable<const ReactiveProperty*>(SubjectCore::StreamOf(_propertyChanged));
}

ReactiveProperty* ReactiveObject::FindProperty(std::string_view name) const {
  ReactiveProperty* property = _properties;
  while (property != nullptr && property->Name() != name) property = property->_next;
  return property;
}

void ReactiveObject::OnPropertyChanged(const ReactiveProperty& property) {
  const auto observers = _propertyChanged;  // still valid if an observer destroys this object
  const ReactiveProperty* changed = &property;
  observers->OnNext(&changed);
  const bool isDestroyed = observers->IsDisposed();
  if (!isDestroyed) property.SendToAll();
}

}  // namespace kelpo
