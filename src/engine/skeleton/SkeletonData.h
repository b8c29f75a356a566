#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/skeleton/SkeletonClip.h"
#include "engine/skeleton/Skin.h"
#include "foundation/Color.h"
#include "foundation/Vector2.h"

namespace kelpo {

struct BoneData {
  std::string Name;
  int Parent = -1;  // comes before it in Bones; -1: none
  float Angle = 0;  // degrees, relative to its parent
  Vector2 At;
  Vector2 Scale{1, 1};
};

struct SlotData {
  std::string Name;
  int Bone = 0;
  std::string Attachment;  // in the setup pose; empty: none
  Color Tint = Color::White;
};

// What all skeletons of one kind share. A copy is independent: ReadSkeleton can add more to it, for a hero
// made of several files. It must not change once a Skeleton uses it.
class SkeletonData {
 public:
  std::string Name;
  std::vector<BoneData> Bones;
  std::vector<SlotData> Slots;
  std::vector<int> DrawOrder;  // slots, the lowest first; one that isn't in it is never drawn
  std::vector<std::shared_ptr<const Skin>> Skins;
  std::vector<std::shared_ptr<const SkeletonClip>> Clips;

  // Seconds of cross-fade between two animations: Mixes by their names, otherwise DefaultMix.
  float DefaultMix = 0;
  std::map<std::pair<std::string, std::string>, float> Mixes;
  float MixBetween(const std::string& from, const std::string& to) const;

  // -1 or null when there is none.
  int FindBone(std::string_view name) const;
  int FindSlot(std::string_view name) const;
  std::shared_ptr<const Skin> FindSkin(std::string_view name) const;
  std::shared_ptr<const Skin> DefaultSkin() const { return FindSkin("default"); }
  std::shared_ptr<const SkeletonClip> FindClip(std::string_view name) const;

  // The index of a number in a pose.
  std::size_t IndexInPose(PoseNumber number, int target) const {
    const auto row = static_cast<std::size_t>(number);
    const auto column = static_cast<std::size_t>(target);
    if (row < BoneNumbers) return row * Bones.size() + column;
    return BoneNumbers * Bones.size() + (row - BoneNumbers) * Slots.size() + column;
  }
  std::vector<float> SetupPose() const;
};

}  // namespace kelpo
