#pragma once

#include <memory>
#include <string>
#include <utility>

#include "foundation/ICoroutineManager.h"
#include "reactive/CompositeDisposable.h"
#include "reactive/Reactive.h"

namespace kelpo {

// The base of models and view models. They can be initialized again after Dispose: a screen is disposed while
// another one covers it. Whatever OnInitialize starts must be added to `Alive`, which Dispose clears. Dispose
// may be called in any callback.
class Initializable : public ReactiveObject, public std::enable_shared_from_this<Initializable> {
 public:
  Reactive<bool> IsInitialized{this, "IsInitialized"};

  void Initialize();
  void Dispose();

  // True if Dispose was called while it wasn't initialized: a covered screen that mustn't come back.
  bool IsCancelled() const { return _isCancelled; }

 protected:
  virtual void OnInitialize() {}
  virtual void OnDispose() {}

  // Copies `from` to `to`, now and on each change, until Dispose.
  template <typename T>
  void Mirror(const ReactiveOf<T>& from, Reactive<T>& to) {
    Follow(from).Subscribe([&to](const T& value) { to = value; }).AddTo(Alive);
  }

  // Runs a routine, which ends with Dispose at the latest.
  void Run(ICoroutineManager& routines, Coroutine routine);

  CompositeDisposable Alive;

 private:
  virtual const char* Role() const = 0;  // for the log
  std::string Describe(const char* what) const;

  bool _isCancelled = false;
  bool _isEnding = false;
};

// The data and logic of a screen, or of an item in a list. It has no look.
class ModelBase : public Initializable {
  const char* Role() const final { return "Model"; }
};

// What a template shows of a model. It's initialized and disposed together with its model. A template that
// binds to a name finds the view model's property of that name, or else the model's.
class IViewModel : public Initializable {
 public:
  Reactive<bool> IsShown{this, "IsShown"};

  virtual const std::shared_ptr<ModelBase>& GetModel() const = 0;
  void FollowModel();  // initializes and disposes this together with the model from now on
  void LeaveModel();   // disposes this, and ignores the model from now on

  ReactiveProperty* FindProperty(std::string_view name) const override {
    ReactiveProperty* own = Initializable::FindProperty(name);
    return own != nullptr ? own : GetModel()->FindProperty(name);
  }

 private:
  const char* Role() const final { return "ViewModel"; }
  void Hide();

  Disposable _modelSubscription;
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
