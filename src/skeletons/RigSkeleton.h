#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/skeleton/SkeletonAnimation.h"
#include "skeletons/RigSkeletonDescriptor.h"

namespace kelpo {

// How a skeleton looks, for any object that has a SkeletonAnimation.
struct RigSide {
  std::shared_ptr<const SkeletonData> Data;
  std::shared_ptr<const Skin> Look;       // null: the default one
  std::vector<SlotAttachmentPair> Shown;  // at first, besides what is set up

  void Dress(SkeletonAnimation& animation) const {
    animation.Data = Data;
    Skeleton& body = animation.Skeleton();
    if (Look != nullptr) body.SetSkin(Look);
    body.SetUp();
    for (const auto& [slot, attachment] : Shown) body.SetAttachment(slot, attachment);
  }
};

// A skeleton as it was asked for. A hero has the sides of his type, anything else has a front.
struct RigSkeleton {
  std::shared_ptr<const IRigSkeletonDescriptor> Descriptor;
  std::optional<RigSide> Front, Back;
};

}  // namespace kelpo
