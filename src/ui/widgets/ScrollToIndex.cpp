#include "ui/widgets/ScrollToIndex.h"

#include <algorithm>
#include <utility>

#include "engine/stage/SceneObject.h"

namespace kelpo {

int ScrollToIndex::ChildCount() const {
  const auto* view = Owner().Get<ScrollView>();
  if (view == nullptr || !view->Content()) return 0;
  const auto isThere = [](const auto& child) { return child->IsActive(); };
  return static_cast<int>(std::ranges::count_if(view->Content->Owner().Children(), isThere));
}

void ScrollToIndex::OnEnable() {
  if (auto* view = Owner().Get<ScrollView>())
    view->Scrolled.Listen(this, [this](Vector2 position) { Follow(position); });
}

void ScrollToIndex::OnDisable() {
  if (auto* view = Owner().Get<ScrollView>()) view->Scrolled.StopListening(this);
}

// A list may be filled after the index was set, and is laid out only at the end of the frame. So this scrolls
// again in the frame after a change.
void ScrollToIndex::OnLateUpdate() {
  if (std::exchange(_haveItemsChanged, false)) Scroll();
  const int count = ChildCount();
  _haveItemsChanged = std::exchange(_count, count) != count;
}

void ScrollToIndex::Scroll() {
  const int last = ChildCount() - 1;
  const float part = last > 0 ? static_cast<float>(TargetChildIndex) / static_cast<float>(last) : 0;
  if (auto* view = Owner().Get<ScrollView>()) view->Position = PositionAt(part);
}

void ScrollToIndex::Follow(Vector2 position) {
  const auto count = static_cast<float>(ChildCount());
  const int index = static_cast<int>(std::clamp(PartAt(position) * count, 0.0f, std::max(count - 1, 0.0f)));
  if (index == TargetChildIndex) return;
  TargetChildIndex.Store(index);
  OnChangeTargetChildIndex(index);
}

}  // namespace kelpo
