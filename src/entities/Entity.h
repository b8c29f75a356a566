#pragma once

#include <functional>
#include <string>
#include <vector>

#include "foundation/Object.h"

namespace kelpo {

class Node;

// Base class of everything in a match world that client and server share. Its properties
// (entities/Property.h) describe it. A Container adds it to a world and gives it a Node.
class Entity : public Object {
 public:
  // The world's data about this entity; null if it was never added to a world.
  class Node* Node = nullptr;

  bool IsDestroyed() const;
  std::string ToString() const;

  // Shortcuts to the entity's own world; entities/Container.h defines the templates.
  template <typename T>
  T& Create(const std::function<void(T&)>& initializer = nullptr) const;
  template <typename T>
  std::vector<T*> GetAll() const;
  template <typename T>
  void DestroyAll() const;
  void Destroy(Entity* subject) const;
  void DestroySelf();

 protected:
  Entity() = default;
  Entity(const Entity&) = delete;
  Entity& operator=(const Entity&) = delete;
};

}  // namespace kelpo
