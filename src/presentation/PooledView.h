#pragma once

#include "match/ModelPool.h"
#include "presentation/View.h"

namespace kelpo {

// A pooled view: it is reused for models of the same kind, so its looks are created only once. TSelf gives
// the kind of a model by `static TKind KindOf(const TModel&)`.
template <typename TSelf, typename TModel, typename TKind>
class PooledView : public View<TModel>, public IPoolable<TSelf> {
 public:
  Property<ModelPool<TSelf>*> Pool{this, "Pool"};
  TKind Kind{};  // set before OnStart

  void OnReturningToGame() override { this->Object().SetActive(true); }
  void OnReturningToPool() override {
    this->Object().SetActive(false);
    this->Model = nullptr;
  }
  void OnModelDestroyed() override { ReturnToPoolOrDestroy(static_cast<TSelf&>(*this)); }
};

}  // namespace kelpo
