#pragma once

#include <stdexcept>
#include <utility>
#include <vector>

#include "foundation/Collections.h"

namespace kelpo {

// A std::vector that can also find and remove items by value, and refuse duplicates.
template <typename T>
class Buffer : public std::vector<T> {
 public:
  using std::vector<T>::vector;

  // If an equal item is present, AddUnique throws and AddUniqueOrIgnore does nothing.
  void AddUnique(T item) {
    if (IndexOf(item) >= 0) {
      throw std::logic_error("Operation is not valid due to the current state of the object.");
    }
    this->push_back(std::move(item));
  }
  void AddUniqueOrIgnore(T item) {
    if (IndexOf(item) < 0) this->push_back(std::move(item));
  }
  void AddRange(const std::ranges::input_range auto& items) {
    for (const T& item : PooledBuffer(items)) this->push_back(item);  // a copy: they may be this buffer's own
  }

  int IndexOf(const T& item) const { return kelpo::IndexOf(*this, item); }
  T Pop() {
    if (this->empty()) throw std::out_of_range("The buffer is empty.");
    T last = std::move(this->back());
    this->pop_back();
    return last;
  }
  void RemoveAt(int index) {
    if (index < 0 || index >= int(this->size())) throw std::out_of_range("Index was out of range.");
    this->erase(this->begin() + index);
  }
  void Remove(const T& item) {  // the first that is equal, if there is one
    if (const int index = IndexOf(item); index >= 0) RemoveAt(index);
  }
  void RemoveAll(auto passes) { std::erase_if(*this, passes); }
};

}  // namespace kelpo
