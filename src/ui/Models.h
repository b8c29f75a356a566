#pragma once

#include <memory>
#include <string>
#include <utility>

#include "foundation/ICoroutineManager.h"
#include "reactive/CompositeDisposable.h"
#include "reactive/Reactive.h"

namespace kelpo {

// What has a life that can begin again, as a screen does that was covered. What it starts then is tied to
// `Alive` and ends with it. It may end in any callback of its own.
class Living : public ReactiveObject, public std::enable_shared_from_this<Living> {
 public:
  Reactive<bool> IsInitialized{this, "IsInitialized"};

  void Initialize();
  void Dispose();

  // It was told to end while it wasn't alive: a covered screen that must not come back.
  bool IsOver() const { return _isOver; }

 protected:
  virtual void OnInitialize() {}
  virtual void OnDispose() {}

  // Keeps the one equal to the other while this lives.
  template <typename T>
  void Mirror(const ReactiveOf<T>& from, Reactive<T>& to) {
    Follow(from).Subscribe([&to](const T& value) { to = value; }).AddTo(Alive);
  }

  // Timed work that ends with this life at the latest.
  void Run(ICoroutineManager& routines, Coroutine routine);

  CompositeDisposable Alive;

 private:
  virtual const char* Role() const = 0;  // for the log
  std::string Says(const char* what) const;

  bool _isOver = false;
  bool _isEnding = false;
};

// What a screen, or an item of a list, knows and does. It has no look.
class ModelBase : public Living {
  const char* Role() const final { return "Model"; }
};

// How a model is shown. It lives as long as its model does. A template that binds to a name finds the
// view model's property of that name, or else the model's.
class IViewModel : public Living {
 public:
  Reactive<bool> IsShown{this, "IsShown"};

  virtual const std::shared_ptr<ModelBase>& GetModel() const = 0;
  void FollowModel();  // from now on
  void LeaveModel();   // it is shown no more, whatever the model does

  ReactiveProperty* FindProperty(std::string_view name) const override {
    ReactiveProperty* own = Living::FindProperty(name);
    return own != nullptr ? own : GetModel()->FindProperty(name);
  }

 private:
  const char* Role() const final { return "ViewModel"; }
  void Hide();

  Disposable _modelsLife;
};

template <typename TModel>
class ViewModelBase : public IViewModel {
 public:
  using ModelType = TModel;
  explicit ViewModelBase(std::shared_ptr<TModel> model) : Model(model.get()), _model(std::move(model)) {}

  TModel* const Model;
  const std::shared_ptr<ModelBase>& GetModel() const final { return _model; }

 private:
  std::shared_ptr<ModelBase> _model;
};

}  // namespace kelpo
