#pragma once

#include <algorithm>
#include <memory>
#include <typeindex>
#include <unordered_map>
#include <vector>

namespace kelpo {

// Objects that can be found by type: by their class, a base class or an interface. The list for a type is
// made when it is first asked for, and kept up to date from then on. The objects aren't owned.
template <typename T>
class TypeHashSet {
 public:
  void Add(T& item) {
    _all.push_back(&item);
    for (const auto& [type, list] : _lists) list->Add(item);
  }
  void Remove(T& item) {  // call it before the item's destructor runs
    EraseFirst(_all, &item);
    for (const auto& [type, list] : _lists) list->Remove(item);
  }
  void Clear() {
    _all.clear();
    _lists.clear();
  }

  // In the order in which they were added.
  const std::vector<T*>& All() const { return _all; }
  template <typename TWanted>
  const std::vector<TWanted*>& Get() {
    std::unique_ptr<IList>& list = _lists[typeid(TWanted)];
    if (list == nullptr) {
      list = std::make_unique<List<TWanted>>();
      for (T* item : _all) list->Add(*item);
    }
    return static_cast<List<TWanted>&>(*list).Items;
  }

 private:
  struct IList {
    virtual ~IList() = default;
    virtual void Add(T& item) = 0;
    virtual void Remove(T& item) = 0;
  };
  template <typename TWanted>
  struct List final : IList {
    std::vector<TWanted*> Items;
    void Add(T& item) override {
      if (auto* wanted = dynamic_cast<TWanted*>(&item)) Items.push_back(wanted);
    }
    void Remove(T& item) override { EraseFirst(Items, dynamic_cast<TWanted*>(&item)); }
  };

  template <typename TItem>
  static void EraseFirst(std::vector<TItem*>& items, TItem* item) {
    const auto found = std::ranges::find(items, item);
    if (found != items.end()) items.erase(found);
  }

  std::vector<T*> _all;
  std::unordered_map<std::type_index, std::unique_ptr<IList>> _lists;
};

}  // namespace kelpo
