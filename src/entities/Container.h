#pragma once

#include <functional>
#include <memory>
#include <unordered_map>
#include <vector>

#include "entities/Domain.h"
#include "entities/Entity.h"
#include "entities/Metatype.h"
#include "entities/Node.h"

namespace kelpo {

// Makes the entities of one match world, fills what they ask for by their properties, ends them, and keeps
// their memory until the world itself ends: whoever still points at a destroyed entity may read it.
class Container {
 public:
  using Initializer = std::function<void(Entity&)>;
  using Factory = std::function<std::unique_ptr<Entity>(const Metatype&)>;

  Container(Domain& domain, Dispatcher& dispatcher) : _domain(domain), _dispatcher(dispatcher) {}
  Container(const Container&) = delete;
  Container& operator=(const Container&) = delete;

  // A new entity of this world's own participant. The initializer sets it up before it starts.
  template <typename T>
  T& Create(const std::function<void(T&)>& initializer = nullptr) {
    const Initializer untyped = [&](Entity& entity) { initializer(static_cast<T&>(entity)); };
    return static_cast<T&>(Create(Metatype::Get<T>(), initializer ? untyped : nullptr));
  }
  // The same by class, for any participant (null: this world's own) and under a given number (below 1: the
  // next).
  Entity& Create(const Metatype& type, const Initializer& initializer = nullptr,
                 NetPlayer* netPlayer = nullptr, int id = -1);
  // Takes in an object made elsewhere.
  Entity& Activate(std::unique_ptr<Entity> entity, const Initializer& initializer = nullptr,
                   NetPlayer* netPlayer = nullptr, int id = -1);
  void Destroy(Entity* entity);

  // Makes the entities of this class from now on, in place of their constructor. One for an abstract class
  // or an interface serves all that derive from it and have none of their own.
  void AddCtor(const Metatype& type, Factory factory);

  // What every entity that is made from now on gets in its `Service<T>` property, unless it brings one; the
  // getter is told who asks, or null.
  template <typename T>
  void AddResolver(std::function<T*(const Entity*)> getter) {
    _resolvers.insert_or_assign(&TypeOf<T>(),
                                [getter](const Entity* asking) -> void* { return getter(asking); });
  }
  template <typename T>
  T* GetSingleton() const {
    return static_cast<T*>(Resolve(TypeOf<T>()));
  }

 private:
  struct WaitingForSingleton {
    Entity* Holder;
    const PropertyJoint* Joint;
  };

  using Resolver = std::function<void*(const Entity*)>;

  std::unique_ptr<Entity> Construct(const Metatype& type) const;
  void End(Entity& entity);
  void Inject(Entity& entity);
  void InjectEntity(Entity& entity, const PropertyJoint& joint);
  Entity& CreateSubEntity(Entity& holder, const PropertyJoint& joint);
  void ServeWaiting(Entity& singleton);
  const Resolver* FindResolver(const TypeDescriptor& type) const;
  void* Resolve(const TypeDescriptor& type) const;

  Domain& _domain;
  Dispatcher& _dispatcher;
  std::vector<std::unique_ptr<Entity>> _entities;
  std::unordered_map<const Metatype*, Factory> _factories;
  std::vector<std::pair<const Metatype*, Factory>> _familyFactories;
  std::unordered_map<const TypeDescriptor*, Resolver> _resolvers;
  std::vector<WaitingForSingleton> _waiting;
};

template <typename T>
T& Entity::Create(const std::function<void(T&)>& initializer) const {
  return Node->Container->Create<T>(initializer);
}

template <typename T>
std::vector<T*> Entity::GetAll() const {
  return Node->Domain->All<T>();
}

template <typename T>
void Entity::DestroyAll() const {
  for (T* entity : GetAll<T>()) Destroy(ToEntity(entity));
}

}  // namespace kelpo
