#include "entities/Container.h"

#include <fmt/format.h>

#include <stdexcept>

#include "entities/Dispatcher.h"
#include "foundation/TypeName.h"

namespace kelpo {

Entity& Container::Create(const Metatype& type, const Initializer& initializer, NetPlayer* netPlayer,
                          int id) {
  return Activate(Construct(type), initializer, netPlayer, id);
}

std::unique_ptr<Entity> Container::Construct(const Metatype& type) const {
  if (const auto own = _factories.find(&type); own != _factories.end()) return own->second(type);
  for (const auto& [family, factory] : _familyFactories) {
    if (type.Type.IsDerivedFrom(family->Type)) return factory(type);
  }
  return type.Create();
}

void Container::AddCtor(const Metatype& type, Factory factory) {
  if (type.Type.IsAbstract()) {
    _familyFactories.emplace_back(&type, std::move(factory));
  } else {
    _factories[&type] = std::move(factory);
  }
}

Entity& Container::Activate(std::unique_ptr<Entity> object, const Initializer& initializer,
                            NetPlayer* netPlayer, int id) {
  Entity& entity = *_entities.emplace_back(std::move(object));
  if (netPlayer == nullptr) netPlayer = _domain.CurrentNetPlayer;
  _domain.Activate(entity, id, *netPlayer);
  Node& node = *entity.Node;
  const Metatype& type = *node.Metatype;

  const auto log = [&](ContainerEventType event) {
    if (node.CanSendNetEvents())
      _dispatcher.Log.Add(ContainerNetEvent{{}, event, node.Id, netPlayer->Id, &type}, nullptr);
  };
  const auto notify = [&](LifetimeEventType step) {
    if (node.IsValid()) _dispatcher.Dispatch(LifetimeEvent(entity, step));
  };

  // Any step may destroy the entity; the remaining steps are then skipped.
  log(ContainerEventType::Activate);
  notify(LifetimeEventType::Activating);
  try {
    Inject(entity);
    if (node.IsValid()) _domain.Manage(entity);
  } catch (...) {  // the id of a sub-entity is taken, or the singleton exists already
    if (node.IsValid()) FinishDestroying(entity);
    throw;
  }
  notify(LifetimeEventType::Initializing);
  if (initializer && node.IsValid()) initializer(entity);

  // An entity of another participant is only started on that participant's side.
  if (!node.IsNetEntity()) {
    notify(LifetimeEventType::Created);
    IManagedLifetime* const managed = type.AsManagedLifetime(entity);
    if (managed != nullptr && node.IsValid()) managed->OnStart();
    notify(LifetimeEventType::OnStarted);
    log(ContainerEventType::Create);
    IListener* const listener = type.AsListener(entity);
    if (listener != nullptr && node.IsValid()) _dispatcher.AddListener(*listener, entity, *this, _domain);
  }
  if (type.IsSingleton() && node.IsValid()) AssignToWaiting(entity);
  return entity;
}

void Container::Inject(Entity& entity) {
  for (const PropertyJoint& joint : entity.Node->Metatype->Joints()) {
    if (entity.IsDestroyed()) return;
    if (joint.Type->Kind == PropertyKind::Service) {
      const Resolver* resolver = FindResolver(*joint.Type->Class);
      if (resolver != nullptr && joint.Read(entity).As<void*>() == nullptr)
        joint.Write(entity, Value((*resolver)(&entity)));
    } else if (joint.Target != nullptr && (joint.Target->IsSubEntity() || joint.Target->IsSingleton())) {
      if (joint.Read(entity).As<Entity*>() == nullptr) InjectEntity(entity, joint);
    }
  }
}

void Container::InjectEntity(Entity& entity, const PropertyJoint& joint) {
  const Metatype& target = *joint.Target;
  Entity* found = nullptr;
  if (target.IsSubEntity()) {
    found = &CreateSubEntity(entity, joint);
  } else {
    found = _domain.GetSingleton(target);
    if (found == nullptr && target.IsLazySingleton())
      found = &Create(target, nullptr, entity.Node->NetPlayer);
    if (found == nullptr) _waiting.push_back({&entity, &joint});
  }
  if (found != nullptr && !found->IsDestroyed()) joint.Write(entity, Value(found));
}

Entity& Container::CreateSubEntity(Entity& holder, const PropertyJoint& joint) {
  Entity& created = Create(
      *joint.Target,
      [&](Entity& entity) {
        entity.Node->SetOwnership(holder.Node, Has(joint.Flags, PropertyFlags::OwnsContent));
      },
      holder.Node->NetPlayer);
  created.Node->Name = joint.Name.c_str();
  holder.Node->SubEntities.push_back(created.Node);
  if (holder.IsDestroyed()) Destroy(&created);  // its start has destroyed the holder
  return created;
}

// The entries stay in `_waiting`, so that a later singleton of the class replaces the first one everywhere.
void Container::AssignToWaiting(Entity& singleton) {
  for (const WaitingForSingleton& waiting : std::vector(_waiting)) {
    if (waiting.Joint->Target == singleton.Node->Metatype)
      waiting.Joint->Write(*waiting.Holder, Value(&singleton));
  }
}

void Container::Destroy(Entity* entity) {
  if (entity == nullptr || entity->Node == nullptr || entity->Node->IsBeingDestroyed) return;
  Node& node = *entity->Node;
  node.IsBeingDestroyed = true;
  IManagedLifetime* const managed = node.Metatype->AsManagedLifetime(*entity);
  if (managed != nullptr && !node.IsNetEntity()) {
    try {
      managed->OnFinish();
    } catch (...) {
      node.IsBeingDestroyed = false;  // the caller may try again
      throw;
    }
  }
  FinishDestroying(*entity);
}

// The steps in which an entity ends. A listener called in one step can still use what later steps remove.
void Container::FinishDestroying(Entity& entity) {
  Node& node = *entity.Node;
  node.IsBeingDestroyed = true;  // listeners can't destroy it a second time
  _dispatcher.Dispatch(LifetimeEvent(entity, LifetimeEventType::OnDestroyed));
  const bool isLogged = node.CanSendNetEvents();
  _domain.RemoveFromLists(entity);          // searches by class don't find it any more
  node.NotifyDestroyListeners();            // collections remove it
  _dispatcher.RemoveSubscriptionsOf(node);  // removes its subscriptions, and those to it
  for (Node* subEntity : std::vector(node.SubEntities)) Destroy(subEntity->Entity);
  node.Unlink();  // also destroys what it owns
  _domain.MarkDestroyed(entity);
  std::erase_if(_waiting, [&](const WaitingForSingleton& waiting) { return waiting.Holder == &entity; });
  if (isLogged) {
    _dispatcher.Log.Add(
        ContainerNetEvent{{}, ContainerEventType::Destroy, node.Id, node.NetPlayer->Id, node.Metatype},
        nullptr);
  }
}

const Container::Resolver* Container::FindResolver(const TypeDescriptor& type) const {
  const auto found = _resolvers.find(&type);
  return found == _resolvers.end() ? nullptr : &found->second;
}

void* Container::Resolve(const TypeDescriptor& type) const {
  if (const Resolver* resolver = FindResolver(type)) return (*resolver)(nullptr);
  throw std::invalid_argument(fmt::format("Key:{} doesn't exists in resolvers.", GetReadableName(type)));
}

}  // namespace kelpo
