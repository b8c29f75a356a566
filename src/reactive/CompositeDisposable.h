#pragma once

#include <cstddef>
#include <mutex>
#include <vector>

#include "reactive/Disposable.h"

namespace kelpo {

// Disposes a group of items together, in the order in which they were added. Thread-safe.
class CompositeDisposable final : public IDisposable {
 public:
  CompositeDisposable();
  ~CompositeDisposable() override;  // doesn't call Dispose; a subscription ends with its last copy

  // If this was disposed before, the item is disposed at once.
  void Add(Disposable item);

  // Removes the item and disposes it; returns false if it isn't in here.
  bool Remove(const Disposable& item);

  // Disposes and removes all items. New ones can be added afterwards.
  void Clear();

  // Disposes and removes all items, and any that is added later.
  void Dispose() override;

  bool IsDisposed() const;
  bool Contains(const Disposable& item) const;
  std::size_t Count() const;
  std::vector<Disposable> Items() const;

 private:
  void DisposeItems(bool isFinal);

  mutable std::mutex _lock;  // never held while an item is disposed
  std::vector<Disposable> _items;
  bool _isDisposed = false;
};

}  // namespace kelpo
