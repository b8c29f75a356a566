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

// Creates and destroys the entities of one match world, and sets their properties for services, singletons
// and sub-entities. It frees no entity before the world ends: a pointer to a destroyed one can still be read.
class Container {
 public:
  using Initializer = std::function<void(Entity&)>;
  using Factory = std::function<std::unique_ptr<Entity>(const Metatype&)>;

  Container(Domain& domain, Dispatcher& dispatcher) : _domain(domain), _dispatcher(dispatcher) {}
  Container(const Container&) = delete;
  Container& operator=(const Container&) = delete;

  // Creates an entity of this world's own participant. The initializer is called before the entity starts.
  template <typename T>
  T& Create(const std::function<void(T&)>& initializer = nullptr) {
    const Initializer untyped = [&](Entity& entity) { initializer(static_cast<T&>(entity)); };
    return static_cast<T&>(Create(Metatype::Get<T>(), initializer ? untyped : nullptr));
  }
  // The same for a class known at run time, for any participant (null: this world's own) and with a given id
  // (below 1: the next one).
  Entity& Create(const Metatype& type, const Initializer& initializer = nullptr,
                 NetPlayer* netPlayer = nullptr, int id = -1);
  // Adds an object that was constructed elsewhere.
  Entity& Activate(std::unique_ptr<Entity> entity, const Initializer& initializer = nullptr,
                   NetPlayer* netPlayer = nullptr, int id = -1);
  void Destroy(Entity* entity);

  // From now on, `factory` constructs the entities of this class. If the class is abstract or an interface,
  // it constructs those of all derived classes that have no factory of their own.
  void AddCtor(const Metatype& type, Factory factory);

  // From now on, the `Service<T>` property of each new entity is set to the getter's result, unless it is set
  // already. The getter is called with the entity, or with null by GetSingleton.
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
  void FinishDestroying(Entity& entity);
  void Inject(Entity& entity);
  void InjectEntity(Entity& entity, const PropertyJoint& joint);
  Entity& CreateSubEntity(Entity& holder, const PropertyJoint& joint);
  void AssignToWaiting(Entity& singleton);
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
