#pragma once

#include <utility>
#include <vector>

namespace kelpo {

// An empty collection for a moment, in memory that this thread has used before:
//
//   Pooled<std::vector<Entity*>> found;
//   found->push_back(entity);
template <typename Collection>
class Pooled {
 public:
  Pooled() {
    if (Free().empty()) return;
    _collection = std::move(Free().back());
    Free().pop_back();
  }
  Pooled(const Pooled&) = delete;
  Pooled& operator=(const Pooled&) = delete;
  ~Pooled() {
    _collection.clear();
    Free().push_back(std::move(_collection));
  }

  Collection& operator*() { return _collection; }
  Collection* operator->() { return &_collection; }

 private:
  static std::vector<Collection>& Free() {
    thread_local std::vector<Collection> free;
    return free;
  }

  Collection _collection;
};

}  // namespace kelpo
