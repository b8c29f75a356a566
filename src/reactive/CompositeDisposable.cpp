#include "reactive/CompositeDisposable.h"

#include <algorithm>
#include <stdexcept>

namespace kelpo {

CompositeDisposable::CompositeDisposable() = default;
CompositeDisposable::~CompositeDisposable() = default;

void CompositeDisposable::Add(Disposable item) {
  if (!item) throw std::invalid_argument("item");
  {
    const std::lock_guard guard(_lock);
    if (!_isDisposed) {
      _items.push_back(std::move(item));
      return;
    }
  }
  item.Dispose();
}

bool CompositeDisposable::Remove(const Disposable& item) {
  if (!item) throw std::invalid_argument("item");
  const Disposable removed = item;
  {
    const std::lock_guard guard(_lock);
    const auto found = std::ranges::find(_items, removed);
    if (found == _items.end()) return false;
    _items.erase(found);
  }
  removed.Dispose();
  return true;
}

void CompositeDisposable::Clear() { DisposeItems(false); }
void CompositeDisposable::Dispose() { DisposeItems(true); }

// An item may destroy this object, so no member is used once the first item is disposed.
void CompositeDisposable::DisposeItems(bool isFinal) {
  std::vector<Disposable> items;
  {
    const std::lock_guard guard(_lock);
    items.swap(_items);
    _isDisposed = _isDisposed || isFinal;
  }
  for (const Disposable& item : items) item.Dispose();
}

bool CompositeDisposable::IsDisposed() const {
  const std::lock_guard guard(_lock);
  return _isDisposed;
}

bool CompositeDisposable::Contains(const Disposable& item) const {
  const std::lock_guard guard(_lock);
  return std::ranges::find(_items, item) != _items.end();
}

std::size_t CompositeDisposable::Count() const {
  const std::lock_guard guard(_lock);
  return _items.size();
}

std::vector<Disposable> CompositeDisposable::Items() const {
  const std::lock_guard guard(_lock);
  return _items;
}

}  // namespace kelpo
