#pragma once

#include <map>
#include <utility>
#include <vector>

#include "foundation/Collections.h"

namespace kelpo {

// A list of values for each key. A key stays when its list becomes empty.
template <typename Key, typename Value>
class MultiDictionary {
 public:
  using List = std::vector<Value>;

  void Add(const Key& key, Value value) { AddKey(key).push_back(std::move(value)); }
  List& AddKey(const Key& key) { return _lists[key]; }  // the key's list, which is empty for a new key
  void Set(const Key& key, List values) { AddKey(key) = std::move(values); }

  bool ContainsKey(const Key& key) const { return _lists.contains(key); }
  const List& operator[](const Key& key) const {  // empty for a key that isn't there
    static const List none;
    const auto found = _lists.find(key);
    return found == _lists.end() ? none : found->second;
  }

  bool Remove(const Key& key) { return _lists.erase(key) > 0; }
  // Removes the key's first equal value; returns whether there was one. Throws if the key is missing.
  bool Remove(const Key& key, const Value& value) {
    List& list = _lists.at(key);
    const int index = IndexOf(list, value);
    if (index >= 0) list.erase(list.begin() + index);
    return index >= 0;
  }
  void RemoveAllValues(auto passes) {
    for (auto& [key, list] : _lists) std::erase_if(list, passes);
  }
  void Clear() { _lists.clear(); }

  // Pairs of a key and its list.
  auto begin() const { return _lists.begin(); }
  auto end() const { return _lists.end(); }

 private:
  std::map<Key, List> _lists;
};

}  // namespace kelpo
