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
  int Parent = -1;  // stands before it in the list
  float Angle = 0;  // degrees, beside its parent
  Vector2 At;
  Vector2 Scale{1, 1};
};

struct SlotData {
  std::string Name;
  int Bone = 0;
  std::string Attachment;  // shown at first; empty: nothing
  Color Tint = Color::White;
};

// What all skeletons of one kind share. A copy is independent: more can be read into it, for a hero
// made of several files. Once a skeleton stands on it, it stays as it is.
class SkeletonData {
 public:
  std::string Name;
  std::vector<BoneData> Bones;
  std::vector<SlotData> Slots;
  std::vector<int> DrawOrder;  // slots, the lowest first; one that isn't in it is never drawn
  std::vector<std::shared_ptr<const Skin>> Skins;
  std::vector<std::shared_ptr<const SkeletonClip>> Clips;

  // How long an animation takes over from another one, in seconds.
  float DefaultMix = 0;
  std::map<std::pair<std::string, std::string>, float> Mixes;
  float MixBetween(const std::string& from, const std::string& to) const;

  // -1 or null when there is none.
  int FindBone(std::string_view name) const;
  int FindSlot(std::string_view name) const;
  std::shared_ptr<const Skin> FindSkin(std::string_view name) const;
  std::shared_ptr<const Skin> DefaultSkin() const { return FindSkin("default"); }
  std::shared_ptr<const SkeletonClip> FindClip(std::string_view name) const;

  // Where a number stands in a pose.
  std::size_t PlaceOf(PoseNumber number, int target) const {
    const auto row = static_cast<std::size_t>(number);
    const auto column = static_cast<std::size_t>(target);
    if (row < BoneNumbers) return row * Bones.size() + column;
    return BoneNumbers * Bones.size() + (row - BoneNumbers) * Slots.size() + column;
  }
  std::vector<float> SetupPose() const;
};

}  // namespace kelpo
