#pragma once

#include <functional>
#include <string>
#include <vector>

#include "foundation/Object.h"

namespace kelpo {

class Node;

// Anything that lives in a match world and is the same on both sides of the wire. It says what it is by
// its properties (entities/Property.h) and enters a world through its Container, which gives it a Node.
class Entity : public Object {
 public:
  // The world's record of this entity; null for one that never entered a world.
  class Node* Node = nullptr;

  bool IsDestroyed() const;
  std::string ToString() const;

  // Short ways into the entity's own world; entities/Container.h defines them.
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
