#pragma once

#include <deque>
#include <functional>
#include <vector>

#include "foundation/Coroutine.h"
#include "presentation/ShowNew.h"

namespace kelpo {

// Gives a view to whatever comes and goes during play. Those of which there are many are made before the
// match begins, and used again.
class GameObjectManager final : public AnyView {
 public:
  // Makes them, one a frame. The progress goes from 0 to 1.
  Coroutine WarmUpPools(std::function<void()> done, std::function<void(float)> onProgress = nullptr);

 private:
  void Rules(ListenerContext& context) override;

  // Shows new entities by pooled views. So many wait from the start as there are kinds here.
  template <typename TView>
  void ShowPooled(ListenerContext& context, const std::vector<decltype(TView::Kind)>& kinds) {
    ModelPool<TView>& pool = Create<ModelPool<TView>>();
    for (const auto& kind : kinds) {
      _toMake.push_back([&pool, kind] { pool.WarmUp([kind](TView& view) { view.Kind = kind; }); });
    }
    ShowNew<TView>(context, &pool);
  }

  std::deque<std::function<void()>> _toMake;
};

}  // namespace kelpo
