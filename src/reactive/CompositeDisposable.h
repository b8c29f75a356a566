#pragma once

#include <cstddef>
#include <mutex>
#include <vector>

#include "reactive/Disposable.h"

namespace kelpo {

// Everything that ends together with its owner, in the order it was added. May be used from any thread.
class CompositeDisposable final : public IDisposable {
 public:
  CompositeDisposable();
  ~CompositeDisposable() override;  // subscriptions end with it, everything else is only let go

  // Once this is disposed, whatever is added ends at once.
  void Add(Disposable item);

  // Takes the item out and disposes it; false if it isn't here.
  bool Remove(const Disposable& item);

  // Disposes all items, and can be filled again.
  void Clear();

  // Disposes all items, for good.
  void Dispose() override;

  bool IsDisposed() const;
  bool Contains(const Disposable& item) const;
  std::size_t Count() const;
  std::vector<Disposable> Items() const;

 private:
  void TakeOutAndDispose(bool forGood);

  mutable std::mutex _lock;  // never held while an item is disposed
  std::vector<Disposable> _items;
  bool _isDisposed = false;
};

}  // namespace kelpo
