#pragma once

#include <string_view>

#include "entities/NetId.h"

namespace kelpo {

class Entity;
class ListenerContext;

// Interfaces that an entity class may implement for the framework.

// Reacts to changes of entities. `Rules` subscribes to them; it is called once, after the entity has started.
class IListener {
 public:
  virtual ~IListener() = default;
  virtual void Rules(ListenerContext& context) = 0;
};

// Is notified while another entity is being destroyed, if Node::AddDestroyListener has linked the two.
class IDestroyListener {
 public:
  virtual ~IDestroyListener() = default;
  virtual void EntityDestroyed(Entity& entity) = 0;
};

// Is notified when it starts and before it is destroyed, on the side that owns it.
class IManagedLifetime {
 public:
  virtual ~IManagedLifetime() = default;
  virtual void OnStart() = 0;
  virtual void OnFinish() = 0;
};

// The same on a client that has received the entity from the server.
class IClientManagedLifetime {
 public:
  virtual ~IClientManagedLifetime() = default;
  virtual void OnStartClient() = 0;
  virtual void OnFinishClient() = 0;
};

// Belongs to the server but is controlled by one participant, who may also send changes of it.
class INetController {
 public:
  virtual ~INetController() = default;
  virtual NetId ControllerId() const = 0;
};

// Has properties that are predicted on the client of the participant who controls it.
class IPredicted {
 public:
  virtual ~IPredicted() = default;
  virtual bool IsPredictedHere(std::string_view property) const = 0;
};

// Marker interfaces. A sub-entity is created for the property that holds it, and destroyed with its holder. A
// singleton is assigned to every property of its type; a lazy one is created with the first entity that has
// such a property.
class ISubEntity {
 public:
  virtual ~ISubEntity() = default;
};
class ISingleton {
 public:
  virtual ~ISingleton() = default;
};
class ILazySingleton : public ISingleton {};

// Exists on one side only: a state from the server neither creates nor removes it.
class IClientServerIsolated {
 public:
  virtual ~IClientServerIsolated() = default;
};

}  // namespace kelpo
