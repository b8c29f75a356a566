#pragma once

#include <memory>
#include <string>
#include <vector>

namespace kelpo {

struct PlayerDescriptor;

// Describes what a skeleton is made of. Skeletons with equal keys share their data.
struct IRigSkeletonDescriptor {
  virtual ~IRigSkeletonDescriptor() = default;

  std::string Key;
  std::vector<std::string> Resources;
};

// One resource as it is: an enemy, a thing, an effect.
struct StaticRigSkeletonDescriptor final : IRigSkeletonDescriptor {
  // Converts the id to lower case.
  static std::shared_ptr<const StaticRigSkeletonDescriptor> FromResourceId(std::string resourceId);
};

// Which of a hero's two skeletons: seen from the front, or from behind.
enum class RigSkeletonType { None = 0, Front = 1, Back = 2, FrontAndBack = 3 };

struct SlotAttachmentPair {
  std::string SlotName;
  std::string AttachmentName;

  friend bool operator==(const SlotAttachmentPair&, const SlotAttachmentPair&) = default;
};

// A hero. Resources names a body, and the weapons and the backpack that the player has.
struct PlayerRigSkeletonDescriptor final : IRigSkeletonDescriptor {
  RigSkeletonType Type{};
  std::string SkinName;
  std::vector<std::string> ExcludedSlotNames;  // where the body shows nothing

  // All attachments that the equipment can show, and the names of those that are shown at first.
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
