#pragma once

#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/picture/Affine.h"
#include "engine/skeleton/SkeletonData.h"
#include "foundation/Color.h"
#include "foundation/Rect.h"

namespace kelpo {

class DrawList;

// One instance of a skeleton: its pose, its skin, and what its slots show. Bones have their places even if
// nothing is ever drawn.
class Skeleton {
 public:
  explicit Skeleton(std::shared_ptr<const SkeletonData> data);

  const SkeletonData& Data() const { return *_data; }

  Color Light = Color::White;  // white becomes this colour; its alpha fades the whole
  Color Dark = {0, 0, 0, 0};   // black becomes this one
  Vector2 Scale{1, 1};         // negative: mirrored; takes effect with the next pose

  // Animations show the new skin's attachments at once. What slots show without an animation only changes
  // with the next SetUpSlots. Null: the default skin.
  void SetSkin(std::shared_ptr<const Skin> skin);
  void SetSkin(std::string_view name);  // throws if there is none

  void SetUp() { SetUpBones(), SetUpSlots(); }
  void SetUpBones();
  void SetUpSlots();

  // An empty name empties the slot. Throws if there is no such slot or attachment.
  void SetAttachment(std::string_view slot, std::string_view attachment);
  const Attachment* Shown(int slot) const { return _slots[static_cast<std::size_t>(slot)].Shown; }

  // A bone's transform, relative to the skeleton; the identity if there is no such bone.
  Affine Bone(std::string_view name) const;

  // The bounding box of all that is shown; empty if nothing is.
  Rect Bounds() const;

  // Draws the slots from `first` up to `end` (exclusive) in the drawing order. `light` and `dark` are
  // combined with the skeleton's own colours.
  void Draw(DrawList& list, const Affine& place, const Color& light = Color::White, const Color& dark = {},
            std::size_t first = 0, std::size_t end = SIZE_MAX) const;
  const std::vector<int>& DrawOrder() const { return _order; }

 private:
  friend class AnimationState;

  struct Slot {
    std::shared_ptr<const Attachment> Own;  // shown unless an animation sets another one
    const Attachment* Shown = nullptr;

    // Cache: the attachment name that an animation set last, and its attachment in the current skin.
    const std::string* CachedName = nullptr;
    const Attachment* CachedAttachment = nullptr;
  };

  const Affine& BoneOf(int slot) const {
    return _bones[static_cast<std::size_t>(_data->Slots[static_cast<std::size_t>(slot)].Bone)];
  }
  const std::shared_ptr<const Attachment>& FindAttachment(int slot, std::string_view name) const;
  float Number(PoseNumber number, int target) const { return _pose[_data->IndexInPose(number, target)]; }

  // For AnimationState: BeginPose resets to the setup pose; PlaceBones, called last, computes the bones.
  void BeginPose();
  void Show(int slot, const std::string& attachment);
  void ChangeOrder(const std::vector<SkeletonClip::OrderChange>& changes);
  void PlaceBones();

  std::shared_ptr<const SkeletonData> _data;
  std::shared_ptr<const Skin> _default;
  std::shared_ptr<const Skin> _skin;
  std::vector<float> _setup;
  std::vector<float> _pose;
  std::vector<Affine> _bones;
  std::vector<Slot> _slots;
  std::vector<int> _order;
};

}  // namespace kelpo
