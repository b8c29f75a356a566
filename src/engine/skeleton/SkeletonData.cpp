#include "engine/skeleton/SkeletonData.h"

#include <algorithm>

namespace kelpo {

namespace {

template <typename Items>
int IndexByName(const Items& items, std::string_view name) {
  const auto found =
      std::find_if(items.begin(), items.end(), [&](const auto& item) { return item.Name == name; });
  return found == items.end() ? -1 : static_cast<int>(found - items.begin());
}

}  // namespace

float SkeletonData::MixBetween(const std::string& from, const std::string& to) const {
  const auto found = Mixes.find({from, to});
  return found == Mixes.end() ? DefaultMix : found->second;
}

int SkeletonData::FindBone(std::string_view name) const { return IndexByName(Bones, name); }

int SkeletonData::FindSlot(std::string_view name) const { return IndexByName(Slots, name); }

std::shared_ptr<const Skin> SkeletonData::FindSkin(std::string_view name) const {
  for (const auto& skin : Skins) {
    if (skin->Name() == name) return skin;
  }
  return nullptr;
}

std::shared_ptr<const SkeletonClip> SkeletonData::FindClip(std::string_view name) const {
  for (const auto& clip : Clips) {
    if (clip->Name == name) return clip;
  }
  return nullptr;
}

std::vector<float> SkeletonData::SetupPose() const {
  std::vector<float> pose(BoneNumbers * Bones.size() + SlotNumbers * Slots.size());
  const auto set = [&](std::size_t target, PoseNumber first, std::initializer_list<float> values) {
    auto number = static_cast<int>(first);
    for (const float value : values) {
      pose[IndexInPose(static_cast<PoseNumber>(number++), static_cast<int>(target))] = value;
    }
  };
  for (std::size_t i = 0; i < Bones.size(); ++i) {
    const BoneData& bone = Bones[i];
    set(i, PoseNumber::Angle, {bone.Angle, bone.At.x, bone.At.y, bone.Scale.x, bone.Scale.y});
  }
  for (std::size_t i = 0; i < Slots.size(); ++i) {
    const Color& tint = Slots[i].Tint;
    set(i, PoseNumber::Red, {tint.r, tint.g, tint.b, tint.a});
  }
  return pose;
}

}  // namespace kelpo
