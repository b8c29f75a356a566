#pragma once

#include <algorithm>
#include <functional>
#include <stdexcept>
#include <type_traits>
#include <utility>
#include <vector>

#include "entities/Container.h"
#include "foundation/Vector2.h"

namespace kelpo {

// An entity that can be pooled. It must also have a property `Pool`, a link to the ModelPool<T> that it
// belongs to.
template <typename T>
class IPoolable {
 public:
  virtual ~IPoolable() = default;
  virtual void OnReturningToGame() = 0;
  virtual void OnReturningToPool() = 0;
};

constexpr Vector2 PooledPosition{100, 100};  // where things are while they are in a pool

// A pool of entities of one class. Free entities stay in the world, so that none are created or destroyed
// during play.
//
//     Bullet& bullet = pool.GetOrCreate([&](Bullet& it) { it.Direction = direction; });
template <typename T>
class ModelPool final : public Entity {
 public:
  template <typename TEntity>
  using Predicate = std::type_identity_t<std::function<bool(const TEntity&)>>;
  template <typename TEntity>
  using Initializer = std::type_identity_t<std::function<void(TEntity&)>>;

  // Removes the first free entity that fits from the pool and returns it, without calling OnReturningToGame.
  // Returns null if there is none.
  template <typename TEntity = T>
  TEntity* Get(const Predicate<TEntity>& predicate);

  // Brings a free entity that fits back into the game, or a new one. `initializer` sets its properties first.
  template <typename TEntity = T>
  TEntity& GetOrCreate(const Predicate<TEntity>& predicate, const Initializer<TEntity>& initializer);
  template <typename TEntity = T>
  TEntity& GetOrCreate(const Initializer<TEntity>& initializer) {
    return GetOrCreate<TEntity>([](const TEntity&) { return true; }, initializer);
  }
  // Creates a free entity.
  template <typename TEntity = T>
  void WarmUp(const Initializer<TEntity>& initializer);

  void Return(T& entity);
  void ReturnAll() {
    for (T* entity : std::vector(_used)) Return(*entity);
  }
  // Destroys all free entities, including those that return meanwhile. The pool can't be used after that.
  void Cleanup() {
    while (!_free.empty()) {
      for (T* entity : std::exchange(_free, {})) Destroy(entity);
    }
  }

 private:
  std::vector<T*> _free;
  std::vector<T*> _used;
};

// Removes an entity from the game: returns it to its pool, or destroys it if it has none.
template <typename T>
void ReturnToPoolOrDestroy(T& entity) {
  if (auto* pool = entity.Pool()) {
    pool->Return(entity);
  } else {
    entity.DestroySelf();
  }
}

template <typename T>
template <typename TEntity>
TEntity* ModelPool<T>::Get(const Predicate<TEntity>& predicate) {
  for (auto place = _free.begin(); place != _free.end(); ++place) {
    TEntity* const entity = dynamic_cast<TEntity*>(*place);
    if (entity == nullptr || entity->IsDestroyed() || !predicate(*entity)) continue;
    _free.erase(place);
    return entity;
  }
  return nullptr;
}

template <typename T>
template <typename TEntity>
TEntity& ModelPool<T>::GetOrCreate(const Predicate<TEntity>& predicate,
                                   const Initializer<TEntity>& initializer) {
  TEntity* entity = Get<TEntity>(predicate);
  if (entity != nullptr) {
    initializer(*entity);
  } else {
    entity = &this->template Create<TEntity>(initializer);
  }
  entity->OnReturningToGame();
  entity->Pool = this;
  _used.push_back(entity);
  return *entity;
}

template <typename T>
template <typename TEntity>
void ModelPool<T>::WarmUp(const Initializer<TEntity>& initializer) {
  TEntity& entity = this->template Create<TEntity>(initializer);
  entity.Pool = this;
  Return(entity);
}

template <typename T>
void ModelPool<T>::Return(T& entity) {
  if (entity.Pool() != this) throw std::invalid_argument("The entity belongs to another pool");
  if (std::ranges::find(_free, &entity) != _free.end()) return;
  entity.OnReturningToPool();
  _free.push_back(&entity);
  std::erase(_used, &entity);
}

}  // namespace kelpo
