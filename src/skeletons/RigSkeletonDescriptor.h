#pragma once

#include <memory>
#include <string>
#include <vector>

namespace kelpo {

struct PlayerDescriptor;

// Says what a skeleton is made of. Two with equal keys share it.
struct IRigSkeletonDescriptor {
  virtual ~IRigSkeletonDescriptor() = default;

  std::string Key;
  std::vector<std::string> Resources;
};

// One resource as it is: an enemy, a thing, an effect.
struct StaticRigSkeletonDescriptor final : IRigSkeletonDescriptor {
  // Capital letters are made small.
  static std::shared_ptr<const StaticRigSkeletonDescriptor> FromResourceId(std::string resourceId);
};

// Which of a hero's two skeletons: seen from the front, or from behind.
enum class RigSkeletonType { None = 0, Front = 1, Back = 2, FrontAndBack = 3 };

struct SlotAttachmentPair {
  std::string SlotName;
  std::string AttachmentName;

  friend bool operator==(const SlotAttachmentPair&, const SlotAttachmentPair&) = default;
};

// A hero: a body, two weapons and a backpack, in this order.
struct PlayerRigSkeletonDescriptor final : IRigSkeletonDescriptor {
  RigSkeletonType Type{};
  std::string SkinName;
  std::vector<std::string> ExcludedSlotNames;  // nothing of the body is in them

  // What his equipment may show, and what of it he shows at first.
  struct Side {
    std::vector<SlotAttachmentPair> ChangeableAttachments;
    std::vector<std::string> EnableAttachmentNames;
  };
  Side Front, Back;

  static std::shared_ptr<const PlayerRigSkeletonDescriptor> FromDescription(const PlayerDescriptor& player,
                                                                            RigSkeletonType type,
                                                                            bool isForUI);
};

}  // namespace kelpo
