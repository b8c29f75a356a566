#pragma once

#include <deque>
#include <functional>
#include <vector>

#include "foundation/Coroutine.h"
#include "presentation/ShowNew.h"

namespace kelpo {

// Creates views for entities that come and go during play. Views that are needed in large numbers are pooled,
// and created before the match begins.
class GameObjectManager final : public AnyView {
 public:
  // Creates the pooled views, one per frame. `onProgress` gets numbers from 0 to 1.
  Coroutine WarmUpPools(std::function<void()> done, std::function<void(float)> onProgress = nullptr);

 private:
  void Rules(ListenerContext& context) override;

  // Shows new entities with pooled views. For each entry of `kinds`, one view is created before the match.
  template <typename TView>
  void ShowPooled(ListenerContext& context, const std::vector<decltype(TView::Kind)>& kinds) {
    ModelPool<TView>& pool = Create<ModelPool<TView>>();
    for (const auto& kind : kinds) {
      _toMake.push_back([&pool, kind] { pool.WarmUp([kind](TView& view) { view.Kind = kind; }); });
    }
    ShowNew<TView>(context, &pool);
  }

  std::deque<std::function<void()>> _toMake;  // each creates one pooled view
};

}  // namespace kelpo
