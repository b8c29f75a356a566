#include "entities/Domain.h"

#include <fmt/format.h>

#include <algorithm>
#include <limits>
#include <stdexcept>
#include <unordered_set>

#include "entities/Container.h"
#include "entities/Dispatcher.h"
#include "foundation/ConcurrentRandom.h"

namespace kelpo {
namespace {

// Searches from the end, as most items that are removed were added lately.
template <typename T>
std::ptrdiff_t LastIndexOf(const std::vector<T>& items, const T& item) {
  return items.rend() - std::ranges::find(items.rbegin(), items.rend(), item) - 1;
}

}  // namespace

Domain::Domain(Container& container, Dispatcher& dispatcher, int playerId)
    : RndSeed(ConcurrentRandom::Instance().NextRaw()), _container(container), _dispatcher(dispatcher) {
  CurrentNetPlayer = &GetOrCreateNetPlayer({playerId});
}

NetPlayer& Domain::GetOrCreateNetPlayer(NetId id) {
  if (id.Id < 0) throw std::out_of_range("Invalid participant id: " + id.ToString());
  class NetPlayer*& found = _netPlayers[id.Id];
  if (found == nullptr) found = &_allNetPlayers.emplace_back(id);
  return *found;
}

NetPlayer* Domain::GetNetPlayer(int id) const {
  const auto found = _netPlayers.find(id);
  return found == _netPlayers.end() ? nullptr : found->second;
}

std::string Domain::IdsToLog() const {
  std::vector<int> ids;
  for (const auto& [id, player] : _netPlayers) ids.push_back(id);
  std::ranges::sort(ids);
  return fmt::format("{}", fmt::join(ids, ", "));
}

Entity* Domain::TryGetById(int id, const NetPlayer& netPlayer) const {
  const auto found = netPlayer.Entities.find(id);
  return found == netPlayer.Entities.end() ? nullptr : found->second;
}

Entity& Domain::GetById(int id, const NetPlayer& netPlayer) const {
  if (Entity* entity = TryGetById(id, netPlayer)) return *entity;
  throw std::out_of_range(fmt::format("Can't find entity with id:{} netp: {}", id, netPlayer.ToString()));
}

Entity* Domain::GetSingleton(const Metatype& type) const {
  const auto found = std::ranges::find_if(_singletons, [&](Entity* entity) { return type.Accepts(*entity); });
  return found == _singletons.end() ? nullptr : *found;
}

void Domain::Activate(Entity& entity, int id, NetPlayer& netPlayer) {
  if (entity.Node != nullptr) throw std::invalid_argument("Entity already has node");

  if (id < 1) {
    if (netPlayer.EntityUK == std::numeric_limits<int>::max())
      throw std::overflow_error(netPlayer.ToString() + "has no entity ids left");
    id = netPlayer.EntityUK + 1;
  }
  netPlayer.EntityUK = id;  // also if it is lower, as the other side counts in the same way
  const auto [place, isFree] = netPlayer.Entities.try_emplace(id, &entity);
  if (!isFree) {
    throw std::invalid_argument(fmt::format("Entity with id:{} and netplayer:{} already exist:{}", id,
                                            netPlayer.ToString(), place->second->ToString()));
  }
  Node& node = _allNodes.emplace_back(entity, id, netPlayer, *this, _container, _dispatcher);
  entity.Node = &node;
  _nodes.push_back(&node);
  _dispatcher.PrepareRules(node);
}

void Domain::Manage(Entity& entity) {
  Node* node = entity.Node;
  if (node == nullptr || node->State != NodeState::Idling)
    throw std::invalid_argument("Entity is not idling");

  if (node->Metatype->IsSingleton()) {
    if (Entity* existing = GetSingleton(*node->Metatype)) {
      const bool isReplacedByShared = existing->Node->NetPlayer->Id.Id >= 1 && node->NetPlayer->Id.Id == 0;
      if (!isReplacedByShared) {
        throw std::invalid_argument(
            fmt::format("Can't activate singleton {}. Singleton with such type already exist {}",
                        entity.ToString(), existing->ToString()));
      }
      ReplaceSingleton(*existing, entity);
    }
    _singletons.push_back(&entity);
  }
  for (TypeList* list : ListsWith(entity)) {
    list->Entities.push_back(&entity);
    list->Objects.push_back(list->As(entity));
  }
  node->State = NodeState::Managed;
}

void Domain::ReplaceSingleton(Entity& old, Entity& replacement) {
  for (const Relation& holder : std::vector(old.Node->AffectedCompounds)) {
    holder.Node->SetHeld(holder.JointId, &replacement);
  }
  _container.Destroy(&old);
}

void Domain::RemoveFromLists(Entity& entity) {
  Node& node = *entity.Node;
  if (node.State != NodeState::Managed) return;
  node.State = NodeState::Leaving;
  if (node.Metatype->IsSingleton()) std::erase(_singletons, &entity);
  for (TypeList* list : ListsWith(entity)) {
    const std::ptrdiff_t index = LastIndexOf<const Entity*>(list->Entities, &entity);
    list->Entities.erase(list->Entities.begin() + index);
    list->Objects.erase(list->Objects.begin() + index);
  }
}

void Domain::MarkDestroyed(Entity& entity) {
  Node& node = *entity.Node;
  node.NetPlayer->Entities.erase(node.Id);
  node.State = NodeState::Destroyed;
  ++_destroyedCount;
  _nodes.erase(_nodes.begin() + LastIndexOf(_nodes, &node));
}

const Domain::TypeList& Domain::ListOf(const TypeDescriptor& type, Cast as) const {
  std::unique_ptr<TypeList>& list = _lists[&type];
  if (list == nullptr) {
    list.reset(new TypeList{as, {}, {}});
    for (const Node* node : _nodes) {
      void* object = node->State == NodeState::Managed ? as(*node->Entity) : nullptr;
      if (object == nullptr) continue;
      list->Entities.push_back(node->Entity);
      list->Objects.push_back(object);
    }
    _listsByMetatype.clear();
  }
  return *list;
}

const std::vector<Domain::TypeList*>& Domain::ListsWith(Entity& entity) const {
  const auto [found, isNew] = _listsByMetatype.try_emplace(entity.Node->Metatype);
  if (isNew) {
    for (const auto& [type, list] : _lists) {
      if (list->As(entity) != nullptr) found->second.push_back(list.get());
    }
  }
  return found->second;
}

std::string Domain::StateToString() const {
  std::string text;
  std::unordered_set<const Node*> written;
  const auto write = [&](const auto& self, const Node& node, std::size_t depth) -> void {
    text.append(depth, '\t');
    const bool isNew = written.insert(&node).second;
    text += (isNew ? "" : "^") + node.ToString() + "\n";
    if (!isNew) return;
    for (const Relation& held : node.Sources) self(self, *held.Node, depth + 1);
  };
  for (const Node* node : _nodes) {
    if (node->State == NodeState::Managed && node->AffectedCompounds.empty()) write(write, *node, 0);
  }
  return text;
}

}  // namespace kelpo
