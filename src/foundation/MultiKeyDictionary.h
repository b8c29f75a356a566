#pragma once

#include <fmt/format.h>

#include <functional>
#include <map>
#include <optional>
#include <ranges>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "foundation/Collections.h"

namespace kelpo {

// A map with two keys, which can also return all entries of a first key.
template <typename Key1, typename Key2, typename Value, typename Less1 = std::less<Key1>,
          typename Less2 = std::less<Key2>>
class MultiKeyDictionary {
 public:
  using Inner = std::map<Key2, Value, Less2>;

  // Throws if the pair of keys is present already.
  void Add(const Key1& key1, const Key2& key2, Value value) {
    if (!_dictionary[key1].try_emplace(key2, std::move(value)).second) {
      throw std::invalid_argument("An item with the same key has already been added.");
    }
  }
  void Set(const Key1& key1, const Key2& key2, Value value) {
    _dictionary[key1].insert_or_assign(key2, std::move(value));
  }

  const Inner* GetLastDictionary(const Key1& key1) const {  // null if the key has no entries
    const auto found = _dictionary.find(key1);
    return found == _dictionary.end() ? nullptr : &found->second;
  }
  std::vector<Key2> KeysFor(const Key1& key1) const {
    const Inner* inner = GetLastDictionary(key1);
    if (inner == nullptr) throw NotFound(fmt::format("{}", key1));
    const auto keys = std::views::keys(*inner);
    return {keys.begin(), keys.end()};
  }
  std::optional<Value> TryGetValue(const Key1& key1, const Key2& key2) const {
    if (!ContainsKey(key1, key2)) return std::nullopt;
    return _dictionary.at(key1).at(key2);
  }
  Value Get(const Key1& key1, const Key2& key2) const {
    if (std::optional<Value> value = TryGetValue(key1, key2)) return *std::move(value);
    throw NotFound(fmt::format("({}, {})", key1, key2));
  }

  bool ContainsKey(const Key1& key1, const Key2& key2) const {
    const Inner* inner = GetLastDictionary(key1);
    return inner != nullptr && inner->contains(key2);
  }
  bool ContainsValue(const Value& value) const {
    return Contains(_dictionary,
                    [&](const auto& entry) { return IndexOf(std::views::values(entry.second), value) >= 0; });
  }

  bool Remove(const Key1& key1, const Key2& key2) {
    const auto found = _dictionary.find(key1);
    if (found == _dictionary.end()) return false;
    const bool isThere = found->second.erase(key2) > 0;
    if (found->second.empty()) _dictionary.erase(found);
    return isThere;
  }
  void Clear() { _dictionary.clear(); }

  std::size_t Count() const {
    std::size_t count = 0;
    for (const auto& [key1, inner] : _dictionary) count += inner.size();
    return count;
  }
  // Pairs of a first key and the map from its second keys to values.
  auto begin() const { return _dictionary.begin(); }
  auto end() const { return _dictionary.end(); }

 private:
  static std::out_of_range NotFound(const std::string& key) {
    return std::out_of_range("The given key " + key + " was not present in the dictionary.");
  }

  std::map<Key1, Inner, Less1> _dictionary;
};

// Makes a MultiKeyDictionary of all items; throws if two have the same keys.
template <std::ranges::input_range Items, typename GetKey1, typename GetKey2,
          typename GetValue = std::identity>
auto ToMultiKeyDictionary(const Items& items, GetKey1 getKey1, GetKey2 getKey2, GetValue getValue = {}) {
  using Item = std::ranges::range_value_t<Items>;
  MultiKeyDictionary<std::decay_t<std::invoke_result_t<GetKey1, Item>>,
                     std::decay_t<std::invoke_result_t<GetKey2, Item>>,
                     std::decay_t<std::invoke_result_t<GetValue, Item>>>
      dictionary;
  for (const Item& item : items) {
    dictionary.Add(std::invoke(getKey1, item), std::invoke(getKey2, item), std::invoke(getValue, item));
  }
  return dictionary;
}

}  // namespace kelpo
