#pragma once

#include "entities/CollectionItem.h"
#include "entities/ListenerContext.h"
#include "foundation/Collections.h"

namespace kelpo {

// Base class of replicated sets.
class SetBase : public PrimitiveCollection {
 public:
  void SetByJoint(int jointId, const Value& item) override;

 protected:
  bool AddItem(const Value& item);
  bool RemoveItem(const Value& item);
  bool ContainsItem(const Value& item) const { return IndexOf(&Entry::Item, item) >= 0; }

  void AddReceived(int index, const Entry& entry) override;
  bool IsSet() const override { return true; }
};

template <typename T>
class TypedSet : public SetBase {
 public:
  ItemTypes GetItemTypes() const override { return ItemTypesOf<T>(); }
  ItemIterator<T> begin() const { return ItemIterator<T>(*this); }
  std::default_sentinel_t end() const { return {}; }

  // Returns true if the item is new.
  bool Add(const T& item) { return AddItem(PackItem(item)); }
  bool Remove(const T& item) { return RemoveItem(PackItem(item)); }
  bool Contains(const T& item) const { return ContainsItem(PackItem(item)); }
  void RemoveAll(const std::function<bool(const T&)>& predicate) {
    RemoveEntriesWhere([&](const Entry& entry) { return predicate(UnpackItem<T>(entry.Item)); });
  }

  // These take any range of items, also the set itself.
  void UnionWith(const std::ranges::input_range auto& items) {
    ForEach(items, [this](const T& item) { Add(item); });
  }
  void ExceptWith(const std::ranges::input_range auto& items) {
    RemoveAll([&](const T& item) { return kelpo::IndexOf(items, item) >= 0; });
  }
  void IntersectWith(const std::ranges::input_range auto& items) {
    RemoveAll([&](const T& item) { return kelpo::IndexOf(items, item) < 0; });
  }
  void SymmetricExceptWith(const std::ranges::input_range auto& items) {
    std::vector<T> missing;
    for (const T& item : items) {
      if (!Contains(item)) missing.push_back(item);
    }
    ExceptWith(items);
    UnionWith(missing);
  }
  bool Overlaps(const std::ranges::input_range auto& items) const {
    return std::ranges::any_of(items, [this](const T& item) { return Contains(item); });
  }
  bool IsSupersetOf(const std::ranges::input_range auto& items) const {
    return std::ranges::all_of(items, [this](const T& item) { return Contains(item); });
  }
  bool IsSubsetOf(const std::ranges::input_range auto& items) const {
    return std::ranges::all_of(*this, [&](const T& item) { return kelpo::IndexOf(items, item) >= 0; });
  }
  bool SetEquals(const auto& items) const { return IsSubsetOf(items) && IsSupersetOf(items); }
  bool IsProperSubsetOf(const auto& items) const { return IsSubsetOf(items) && !IsSupersetOf(items); }
  bool IsProperSupersetOf(const auto& items) const { return IsSupersetOf(items) && !IsSubsetOf(items); }
};

// A set that is created and destroyed with the entity that holds it.
template <typename T>
class MSet final : public TypedSet<T>, public ISubEntity {};

// All living entities of one class. It keeps itself up to date, and is shared by all entities that have a
// property for it.
template <typename T>
class MAll;
template <typename T>
class MAll<T*> final : public TypedSet<T*>, public ILazySingleton, public IListener {
 public:
  void Rules(ListenerContext& context) override {
    for (T* entity : this->template GetAll<T>()) this->Add(entity);
    context.For<T>().When(LifetimeEventType::Created).Do([this](T& entity) { this->Add(&entity); });
    context.For<T>().When(LifetimeEventType::OnDestroyed).Do([this](T& entity) { this->Remove(&entity); });
  }
};

}  // namespace kelpo
