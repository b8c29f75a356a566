#pragma once

#include <functional>

#include "entities/ListenerContext.h"
#include "match/ModelPool.h"
#include "presentation/View.h"

namespace kelpo {

// From now on, every new entity of the type TView::ModelType gets a TView: a new one, or one from `pool`.
// `made` is called with each view. If creating a view fails, it is destroyed. If TView has a static function
// `bool IsSeen(const TModel&)`, entities for which it returns false get no view.
template <typename TView>
void ShowNew(ListenerContext& context, ModelPool<TView>* pool = nullptr,
             std::function<void(TView&)> made = nullptr) {
  const auto& root = static_cast<AnyView&>(context.Listener);
  context.For<typename TView::ModelType>().When(LifetimeEventType::Created).Do([=, &root](auto& model) {
    if constexpr (requires { TView::IsSeen(model); }) {
      if (!TView::IsSeen(model)) return;
    }
    TView* view = nullptr;
    const auto setUp = [&](TView& it) {
      view = &it;
      if constexpr (requires { it.Kind; }) it.Kind = TView::KindOf(model);
      it.Model = &model;
    };
    const bool isCreated = Try(root, [&] {
      if constexpr (requires { view->Pool; }) {
        pool->GetOrCreate([&](const TView& it) { return it.Kind == TView::KindOf(model); }, setUp);
      } else {
        root.Create<TView>(setUp);
      }
      if (made) made(*view);
    });
    if (!isCreated && view != nullptr) view->DestroySelf();
  });
}

}  // namespace kelpo
