#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/skeleton/SkeletonAnimation.h"
#include "skeletons/RigSkeletonDescriptor.h"

namespace kelpo {

// One side of a figure: its skeleton and skin, to be applied to any SkeletonAnimation.
struct RigSide {
  std::shared_ptr<const SkeletonData> Data;
  std::shared_ptr<const Skin> Look;       // null: the default one
  std::vector<SlotAttachmentPair> Shown;  // at first, in addition to the setup pose

  void ApplyTo(SkeletonAnimation& animation) const {
    animation.Data = Data;
    Skeleton& body = animation.Skeleton();
    if (Look != nullptr) body.SetSkin(Look);
    body.SetUp();
    for (const auto& [slot, attachment] : Shown) body.SetAttachment(slot, attachment);
  }
};

// A loaded figure. A hero has the sides that its descriptor's Type asks for, anything else has only a front.
struct RigSkeleton {
  std::shared_ptr<const IRigSkeletonDescriptor> Descriptor;
  std::optional<RigSide> Front, Back;
};

}  // namespace kelpo
