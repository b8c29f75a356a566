#include "engine/skeleton/SkeletonRenderer.h"

#include <algorithm>

#include "engine/stage/SceneObject.h"

namespace kelpo {

namespace {

// How many slots are drawn before this one; `otherwise` for no name, and for a slot that isn't drawn.
std::size_t OrderIndexOf(const Skeleton& skeleton, const std::string& slot, std::size_t otherwise) {
  if (slot.empty()) return otherwise;
  const std::vector<int>& order = skeleton.DrawOrder();
  const auto found = std::ranges::find(order, skeleton.Data().FindSlot(slot));
  return found == order.end() ? otherwise : static_cast<std::size_t>(found - order.begin());
}

}  // namespace

SkeletonAnimation* SkeletonRenderer::Find() const {
  SkeletonAnimation* animation = Source().Get();
  if (animation == nullptr) animation = Owner().Get<SkeletonAnimation>();
  return animation != nullptr && animation->HasData() ? animation : nullptr;
}

Rect SkeletonRenderer::Bounds() const {
  SkeletonAnimation* animation = Find();
  return animation == nullptr ? Rect{} : ToWorld().BoundsOf(animation->Skeleton().Bounds());
}

void SkeletonRenderer::Draw(DrawList& list) {
  SkeletonAnimation* animation = Find();
  if (animation == nullptr) return;
  const Skeleton& skeleton = animation->Skeleton();
  skeleton.Draw(list, ToWorld(), Properties.Light, Properties.Dark, OrderIndexOf(skeleton, FirstSlot, 0),
                OrderIndexOf(skeleton, EndSlot, SIZE_MAX));
}

void SkeletonRenderer::SplitIntoParts(std::vector<std::pair<std::string, int>> orders) {
  SkeletonAnimation* animation = Find();
  if (animation == nullptr || orders.empty()) return;
  std::ranges::sort(orders, {}, [&](const auto& order) {
    return OrderIndexOf(animation->Skeleton(), order.first, SIZE_MAX);
  });
  EndSlot = orders.front().first;
  for (std::size_t i = 0; i < orders.size(); ++i) {
    SkeletonRenderer& part = Owner().AddChild(orders[i].first).Add<SkeletonRenderer>();
    part.Source = animation;
    part.FirstSlot = orders[i].first;
    if (i + 1 < orders.size()) part.EndSlot = orders[i + 1].first;
    part.SortingOrder = orders[i].second;
  }
}

}  // namespace kelpo
