#pragma once

#include <algorithm>
#include <functional>
#include <span>
#include <utility>
#include <vector>

#include "entities/Entity.h"
#include "entities/Events.h"
#include "entities/Interfaces.h"
#include "entities/NetEvents.h"
#include "foundation/TypeRegistry.h"
#include "foundation/Value.h"

namespace kelpo {

// Base class of the replicated collections. A collection is an entity itself. Every item has a joint id (-2,
// -3, ...), by which both sides know it whatever its position. When an item is added or removed, the rules
// that read the property with this collection are notified.
class PrimitiveCollection : public Entity, public IDestroyListener {
 public:
  struct Entry {
    Value Item;  // an entity as `Entity*`
    Value Key;   // in a dictionary
    int JointId;

    friend bool operator==(const Entry&, const Entry&) = default;
  };

  // Iterates over the items that are present when it begins. The collection may change meanwhile: each of
  // these items that is still present is visited once, and new ones are skipped.
  class Cursor {
   public:
    explicit Cursor(const PrimitiveCollection& collection);
    Cursor(const Cursor& other) : _place(other._place) { Begin(); }
    Cursor& operator=(const Cursor& other) {
      End();
      _place = other._place;
      Begin();
      return *this;
    }
    ~Cursor() { End(); }

    const Value& Item() const { return _place.Collection->_entries.at(std::size_t(_place.Index)).Item; }
    void Next();
    bool IsOver() const { return _place.Index >= _place.Collection->Count(); }

   private:
    friend class PrimitiveCollection;

    struct Place {
      const PrimitiveCollection* Collection;
      int NewestId;
      int Index = -1;
    };

    void Begin() { _next = std::exchange(_place.Collection->_cursors, this); }
    void End();

    Place _place;
    Cursor* _next = nullptr;  // the next cursor in the same collection
  };

  // The types of the items and, in a dictionary, of the keys.
  struct ItemTypes {
    const TypeDescriptor* Item;
    const TypeDescriptor* Key;  // null if there are none
    bool AreEntities;
    bool (*Accept)(const Entry&);
  };
  virtual ItemTypes GetItemTypes() const = 0;

  int Count() const { return int(_entries.size()); }
  bool IsEmpty() const { return _entries.empty(); }
  void Clear();

  // For the framework: access by joint id, as messages name the items.
  std::span<const Entry> Entries() const { return _entries; }
  int IndexOfJointId(int jointId) const { return IndexOf(&Entry::JointId, jointId); }  // -1: there is none
  Value GetByJoint(int jointId) const;
  virtual void SetByJoint(int jointId, const Value& item) = 0;
  // Applies a change that has happened to this collection on the other side.
  void ApplyItemEvent(const CollectionItemNetEvent& event);
  // Makes the collection equal to the one on the other side, changing only what differs.
  void Reconcile(std::span<const Entry> received);

  void EntityDestroyed(Entity& entity) override;

 protected:
  PrimitiveCollection() = default;

  // Adds an item that the other side has sent, with the joint id that it has there.
  virtual void AddReceived(int index, const Entry& entry) = 0;

  template <typename TPart>
  int IndexOf(TPart Entry::* part, const TPart& wanted) const {
    const auto found = std::ranges::find(_entries, wanted, part);
    return found == _entries.end() ? -1 : int(found - _entries.begin());
  }
  int NextJointId();
  void InsertEntry(int index, Entry entry);
  void RemoveEntry(int index);
  void RemoveEntriesWhere(const std::function<bool(const Entry&)>& predicate);
  void CheckJointId(int jointId) const;
  void MoveEntry(int from, int to);

  virtual bool IsOrdered() const { return false; }
  // A set doesn't write its items' ids into them (see HoldsItemId), and never destroys them.
  virtual bool IsSet() const { return false; }

 private:
  void UpdateItemProperties(Entity& entity, int jointId, int index, const Value& key) const;
  void Report(ItemEventType change, int index, const Entry& entry);
  void NotifyRules(const CollectionEvent& event);
  bool Holds(const Entity* entity) const;

  // Corrects all cursors after an item was inserted (by: 1) or removed (by: -1) at the index.
  void AdjustCursors(int index, int by);

  std::vector<Entry> _entries;
  mutable Cursor* _cursors = nullptr;
};

}  // namespace kelpo
