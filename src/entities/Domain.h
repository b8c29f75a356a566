#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <string>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "entities/NetPlayer.h"
#include "entities/Node.h"

namespace kelpo {

// Who lives in a match world: by participant and number, and by class.
class Domain {
 public:
  Domain(Container& container, Dispatcher& dispatcher, int playerId);
  Domain(const Domain&) = delete;
  Domain& operator=(const Domain&) = delete;

  int RndSeed;
  // The participant this world runs for: it decides what is local.
  class NetPlayer* CurrentNetPlayer;

  NetPlayer& GetOrCreateNetPlayer(NetId id);
  NetPlayer* GetNetPlayer(int id) const;
  void RemoveNetPlayer(NetId id) { _netPlayers.erase(id.Id); }  // its entities stay
  std::string IdsToLog() const;

  Entity* TryGetById(int id, const NetPlayer& netPlayer) const;
  Entity& GetById(int id, const NetPlayer& netPlayer) const;

  // The living entities that are a T, in the order in which they came; a copy, so that they may come and go
  // while it is walked.
  template <typename T>
  std::vector<T*> All() const {
    const TypeList& list = ListOf<T>();
    std::vector<T*> all(list.Objects.size());
    for (std::size_t i = 0; i < all.size(); ++i) all[i] = static_cast<T*>(list.Objects[i]);
    return all;
  }
  // Calls all who are a T now, each with the entity that it is. Who is gone by his turn is left out.
  template <typename T, typename TAction>
  void ForEach(TAction action) const {
    const TypeList& list = ListOf<T>();
    const std::vector<const Entity*> entities = list.Entities;
    const std::vector<void*> objects = list.Objects;
    for (std::size_t i = 0; i < entities.size(); ++i) {
      if (!entities[i]->IsDestroyed()) action(*static_cast<T*>(objects[i]), *entities[i]);
    }
  }
  // The first of them, or null.
  template <typename T>
  T* Get() const {
    const TypeList& list = ListOf<T>();
    return list.Objects.empty() ? nullptr : static_cast<T*>(list.Objects.front());
  }
  Entity* GetSingleton(const Metatype& type) const;
  // Every entity that has entered the world and isn't gone, in that order.
  const std::vector<Node*>& Nodes() const { return _nodes; }

  // Steps of an entity's life; the container takes them.
  void Activate(Entity& entity, int id, NetPlayer& netPlayer);
  void Manage(Entity& entity);
  void Withdraw(Entity& entity);  // nobody who looks for its class finds it any more
  void Retire(Entity& entity);

  // Who holds whom, as an indented tree from those that nobody holds.
  std::string StateToString() const;

 private:
  using Cast = void* (*)(Entity&);
  struct TypeList {
    Cast As;
    std::vector<const Entity*> Entities;
    std::vector<void*> Objects;  // the same ones, as what was asked for
  };

  template <typename T>
  const TypeList& ListOf() const {
    return ListOf(typeid(T), [](Entity& entity) -> void* { return dynamic_cast<T*>(&entity); });
  }
  const TypeList& ListOf(const std::type_info& type, Cast as) const;
  const std::vector<TypeList*>& ListsWith(Entity& entity) const;
  void ReplaceSingleton(Entity& old, Entity& replacement);

  Container& _container;
  Dispatcher& _dispatcher;
  std::unordered_map<int, class NetPlayer*> _netPlayers;
  std::deque<class NetPlayer> _allNetPlayers;  // the removed ones too: entities still belong to them
  std::deque<Node> _allNodes;  // those of destroyed entities too: others may still point at them
  std::vector<Node*> _nodes;
  std::vector<Entity*> _singletons;

  // Lists are made when somebody first asks for a class, and kept from then on.
  mutable std::unordered_map<std::type_index, std::unique_ptr<TypeList>> _lists;
  mutable std::unordered_map<const Metatype*, std::vector<TypeList*>> _listsByMetatype;
};

}  // namespace kelpo
