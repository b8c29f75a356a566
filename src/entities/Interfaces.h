#pragma once

#include <string_view>

#include "entities/NetId.h"

namespace kelpo {

class Entity;
class ListenerContext;

// What an entity class may promise the framework besides being an entity.

// Reacts to other entities; says how in one body that runs once, when the listener is activated.
class IListener {
 public:
  virtual ~IListener() = default;
  virtual void Rules(ListenerContext& context) = 0;
};

// Is told while an entity that it is linked to is being destroyed.
class IDestroyListener {
 public:
  virtual ~IDestroyListener() = default;
  virtual void EntityDestroyed(Entity& entity) = 0;
};

// Has work to do at both ends of its life, on the side that owns it.
class IManagedLifetime {
 public:
  virtual ~IManagedLifetime() = default;
  virtual void OnStart() = 0;
  virtual void OnFinish() = 0;
};

// The same on a client that received the entity from the server.
class IClientManagedLifetime {
 public:
  virtual ~IClientManagedLifetime() = default;
  virtual void OnStartClient() = 0;
  virtual void OnFinishClient() = 0;
};

// Belongs to the shared side but is steered by one participant, who may report its changes.
class INetController {
 public:
  virtual ~INetController() = default;
  virtual NetId ControllerId() const = 0;
};

// Works some of its properties out by itself on the client of the participant who steers it, ahead of the
// server.
class IPredicted {
 public:
  virtual ~IPredicted() = default;
  virtual bool IsPredictedHere(std::string_view property) const = 0;
};

// Marks. A sub-entity is made for the property that holds it and dies with its holder. A singleton is
// found by every property of its type; a lazy one is made by the first entity that has such a property.
class ISubEntity {
 public:
  virtual ~ISubEntity() = default;
};
class ISingleton {
 public:
  virtual ~ISingleton() = default;
};
class ILazySingleton : public ISingleton {};

// Lives on one side only: a state from the server neither creates nor removes it.
class IClientServerIsolated {
 public:
  virtual ~IClientServerIsolated() = default;
};

}  // namespace kelpo
