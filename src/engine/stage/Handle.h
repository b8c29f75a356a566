#pragma once

#include <cstddef>
#include <cstdint>
#include <stdexcept>
#include <vector>

#include "foundation/Object.h"

namespace kelpo {

// Thrown when a handle is dereferenced whose object is gone.
class ObjectGone : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// Base of all that handles can point to: the objects on a stage and their components.
class StageItem : public Object {
 public:
  StageItem();
  StageItem(const StageItem&) = delete;
  StageItem& operator=(const StageItem&) = delete;
  ~StageItem() override { InvalidateHandles(); }

  // True once it is destroyed. Its memory stays until the end of the frame, for callbacks that still run.
  bool IsGone() const { return _slot == 0; }

  virtual void Destroy() = 0;  // at the end of the frame
  virtual void DestroyNow() = 0;

 protected:
  void InvalidateHandles();  // every handle to this is empty from now on

 private:
  friend class AnyHandle;
  friend class TreeCopy;

  std::uint32_t _slot;
  StageItem* _copy = nullptr;  // only set while its tree is being copied
};

// The untyped part of a handle: an index into the table of all items, and the age of that slot, which grows
// whenever its item is gone.
class AnyHandle {
 public:
  AnyHandle() = default;
  explicit AnyHandle(const StageItem* item);

  StageItem* Item() const {
    const Slot& slot = _slots[_slot];
    return slot.Age == _age ? slot.Item : nullptr;
  }

  // For a handle in a copied tree: if it points into the original tree, redirects it to the copy.
  void FollowCopy();

  friend bool operator==(const AnyHandle&, const AnyHandle&) = default;

 private:
  friend class StageItem;

  struct Slot {
    StageItem* Item = nullptr;
    std::uint32_t Age = 0;
  };
  static std::vector<Slot> _slots;  // the first one is for empty handles
  static std::vector<std::uint32_t> _freeSlots;

  std::uint32_t _slot = 0;
  std::uint32_t _age = 0;
};

// Points at an object or a component, and is empty once that is gone. For the main thread.
template <typename T>
class Handle : public AnyHandle {
 public:
  Handle() = default;
  Handle(std::nullptr_t) {}                           // NOLINT: reads as a pointer does
  Handle(T* item) : AnyHandle(item) {}                // NOLINT
  explicit Handle(AnyHandle any) : AnyHandle(any) {}  // the caller knows the type

  T* Get() const { return static_cast<T*>(Item()); }
  explicit operator bool() const { return Item() != nullptr; }

  T* operator->() const {
    if (T* item = Get()) return item;
    throw ObjectGone("The handle is empty: its object was destroyed or never set.");
  }
  T& operator*() const { return *operator->(); }

  friend bool operator==(const Handle& a, const Handle& b) = default;
  friend bool operator==(const Handle& a, const T* b) { return a.Get() == b; }
};

}  // namespace kelpo
