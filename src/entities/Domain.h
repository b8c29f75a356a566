#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "entities/NetPlayer.h"
#include "entities/Node.h"

namespace kelpo {

// The entities of a match world, by participant and id, and by class.
class Domain {
 public:
  Domain(Container& container, Dispatcher& dispatcher, int playerId);
  Domain(const Domain&) = delete;
  Domain& operator=(const Domain&) = delete;

  int RndSeed;
  // The participant that this world runs for. Its entities are the local ones.
  class NetPlayer* CurrentNetPlayer;

  NetPlayer& GetOrCreateNetPlayer(NetId id);
  NetPlayer* GetNetPlayer(int id) const;
  void RemoveNetPlayer(NetId id) { _netPlayers.erase(id.Id); }  // its entities stay
  std::string IdsToLog() const;

  Entity* TryGetById(int id, const NetPlayer& netPlayer) const;
  Entity& GetById(int id, const NetPlayer& netPlayer) const;

  // All living entities of class or interface T, in the order in which they were created. The result is a
  // copy, so entities may be created and destroyed while it is iterated.
  template <typename T>
  std::vector<T*> All() const {
    const TypeList& list = ListOf<T>();
    std::vector<T*> all(list.Objects.size());
    for (std::size_t i = 0; i < all.size(); ++i) all[i] = static_cast<T*>(list.Objects[i]);
    return all;
  }
  // Calls the action for each of them, as a T and as an entity. Skips those destroyed during the loop.
  template <typename T, typename TAction>
  void ForEach(TAction action) const {
    const TypeList& list = ListOf<T>();
    const std::vector<const Entity*> entities = list.Entities;
    const std::vector<void*> objects = list.Objects;
    const int destroyed = _destroyedCount;
    for (std::size_t i = 0; i < entities.size(); ++i) {
      // As long as nothing is destroyed, the nodes needn't be read. Most aren't in the processor's cache.
      const bool isAlive = _destroyedCount == destroyed || !entities[i]->IsDestroyed();
      if (isAlive) action(*static_cast<T*>(objects[i]), *entities[i]);
    }
  }
  // The first of them; null if there is none.
  template <typename T>
  T* Get() const {
    const TypeList& list = ListOf<T>();
    return list.Objects.empty() ? nullptr : static_cast<T*>(list.Objects.front());
  }
  Entity* GetSingleton(const Metatype& type) const;
  // All entities that were added to the world and aren't destroyed, in that order.
  const std::vector<Node*>& Nodes() const { return _nodes; }

  // Steps in an entity's lifetime, called by the container.
  void Activate(Entity& entity, int id, NetPlayer& netPlayer);
  void Manage(Entity& entity);
  void RemoveFromLists(Entity& entity);  // the lists by class
  void MarkDestroyed(Entity& entity);

  // An indented tree that shows which entity holds which, starting with those that no other holds.
  std::string StateToString() const;

 private:
  using Cast = void* (*)(Entity&);
  struct TypeList {
    Cast As;
    std::vector<const Entity*> Entities;
    std::vector<void*> Objects;  // the same entities, cast to the type of the list
  };

  template <typename T>
  const TypeList& ListOf() const {
    return ListOf(TypeOf<T>(), [](Entity& entity) -> void* { return dynamic_cast<T*>(&entity); });
  }
  const TypeList& ListOf(const TypeDescriptor& type, Cast as) const;
  const std::vector<TypeList*>& ListsWith(Entity& entity) const;
  void ReplaceSingleton(Entity& old, Entity& replacement);

  Container& _container;
  Dispatcher& _dispatcher;
  std::unordered_map<int, class NetPlayer*> _netPlayers;
  std::deque<class NetPlayer> _allNetPlayers;  // the removed ones too: entities still belong to them
  std::deque<Node> _allNodes;  // those of destroyed entities too: others may still point at them
  std::vector<Node*> _nodes;
  int _destroyedCount = 0;
  std::vector<Entity*> _singletons;

  // The list of a class is made when it is first asked for, and kept up to date from then on.
  mutable std::unordered_map<const TypeDescriptor*, std::unique_ptr<TypeList>> _lists;
  mutable std::unordered_map<const Metatype*, std::vector<TypeList*>> _listsByMetatype;
};

}  // namespace kelpo
