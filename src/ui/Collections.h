#pragma once

#include <algorithm>
#include <concepts>
#include <functional>
#include <memory>
#include <stdexcept>
#include <utility>
#include <vector>

#include "foundation/LogManager.h"
#include "reactive/Subject.h"
#include "ui/Models.h"

namespace kelpo {

// A list that reports added and removed items to its subscribers. A computed property that reads the list is
// evaluated again when it changes.
template <typename T>
class Collection {
 public:
  using Item = std::shared_ptr<T>;
  struct Change {
    enum Kind { Added, Removed, Reset } What;
    int Index = 0;
    Item Changed{};
  };

  auto begin() const { return Items().begin(); }
  auto end() const { return _items.end(); }
  int Count() const { return static_cast<int>(Items().size()); }
  const Item& operator[](int index) const { return Items().at(static_cast<std::size_t>(index)); }
  const Observable<Change>& Changed() const { return _changed; }

  T& Add(Item item) {
    _items.push_back(item);
    _changed.OnNext({Change::Added, Count() - 1, item});
    return *item;
  }
  void Remove(const T& item) {
    const auto found = std::ranges::find_if(_items, [&](const Item& known) { return known.get() == &item; });
    if (found == _items.end()) return;
    const Change change{Change::Removed, static_cast<int>(found - _items.begin()), *found};
    _items.erase(found);
    _changed.OnNext(change);
  }
  std::vector<Item> Clear() {
    auto gone = std::exchange(_items, {});
    _changed.OnNext({Change::Reset});
    return gone;
  }

 private:
  const std::vector<Item>& Items() const {
    if (ReactiveReads::IsRecording()) ReactiveReads::Record(_changed.Core());
    return _items;
  }

  std::vector<Item> _items;
  Subject<Change> _changed;
};

// A list of models. Dispose removes and disposes all of them; Remove disposes nothing.
template <typename TModel>
class ModelCollection : public Collection<TModel> {
 public:
  // Makes a model with these arguments, calls `fill` with it, initializes it and adds it to the list.
  template <std::invocable<TModel&> Fill, typename... Arguments>
  TModel& AddNew(Fill fill, Arguments&&... arguments) {
    auto model = std::make_shared<TModel>(std::forward<Arguments>(arguments)...);
    fill(*model);
    model->Initialize();
    return this->Add(std::move(model));
  }
  template <typename... Arguments>
  TModel& AddNew(Arguments&&... arguments) {
    return AddNew([](TModel&) {}, std::forward<Arguments>(arguments)...);
  }
  void Dispose() {
    for (const auto& model : this->Clear()) model->Dispose();
  }
};

using ShownItems = Collection<ReactiveObject>;

// Holds a view model for each model of a list, so that a template can bind a CollectionBinding to them.
template <typename TViewModel>
class ViewModelCollection final : public ReactiveProperty {
 public:
  ViewModelCollection(ReactiveObject* owner, const char* name) : ReactiveProperty(owner, name) {}

  using Make = std::function<std::shared_ptr<TViewModel>(std::shared_ptr<typename TViewModel::ModelType>)>;

  // Follows the list of models until the result ends.
  [[nodiscard]] Disposable Bind(
      const Collection<typename TViewModel::ModelType>& models,
      Make make = [](auto model) { return std::make_shared<TViewModel>(model); }) {
    _make = std::move(make);
    for (const auto& model : models) Add(model);
    using Change = typename Collection<typename TViewModel::ModelType>::Change;
    const Disposable following = models.Changed().Subscribe([this, &models](const Change& change) {
      if (change.What == Change::Added) return Add(change.Changed);
      if (change.What == Change::Removed) return Remove(change.Index);
      Clear(*_shown);
      for (const auto& model : models) Add(model);
    });
    return Disposable::Of([shown = _shown, following] {
      following.Dispose();
      Clear(*shown);
    });
  }

  const ShownItems& Items() const { return *_shown; }
  TViewModel& operator[](int index) const { return static_cast<TViewModel&>(*(*_shown)[index]); }

  Value GetValue() const override { return std::shared_ptr<const ShownItems>(_shown); }
  void SetValue(const Value&) override { throw std::logic_error("The property can't be written."); }

 private:
  void Send(const RxObserver&) const override {}
  // An item that fails to initialize stays in the list, too: the indices must fit, and it must leave its
  // model.
  void Add(const std::shared_ptr<typename TViewModel::ModelType>& model) {
    auto viewModel = _make(model);
    try {
      viewModel->FollowModel();
    } catch (const std::exception& error) {
      Error(LogOf<TViewModel>(), "The item can't be shown completely.", error);
    }
    _shown->Add(std::move(viewModel));
  }
  void Remove(int index) {
    const auto gone = (*_shown)[index];
    _shown->Remove(*gone);
    static_cast<TViewModel&>(*gone).LeaveModel();
  }
  static void Clear(ShownItems& shown) {
    for (const auto& gone : shown.Clear()) static_cast<TViewModel&>(*gone).LeaveModel();
  }

  Make _make;
  std::shared_ptr<ShownItems> _shown = std::make_shared<ShownItems>();
};

}  // namespace kelpo
