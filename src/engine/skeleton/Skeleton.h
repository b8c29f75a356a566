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

// One skeleton: its pose, its skin, and what its slots show. It needs no picture to be asked for the
// place of a bone.
class Skeleton {
 public:
  explicit Skeleton(std::shared_ptr<const SkeletonData> data);

  const SkeletonData& Data() const { return *_data; }

  Color Light = Color::White;  // white becomes this colour; its alpha fades the whole
  Color Dark = {0, 0, 0, 0};   // black becomes this one
  Vector2 Scale{1, 1};         // a negative one mirrors; it shows with the next pose

  // The slots keep what they show until they are set up again. No skin is the default one.
  void SetSkin(std::shared_ptr<const Skin> skin);
  void SetSkin(std::string_view name);  // an error if there is none

  void SetUp() { SetUpBones(), SetUpSlots(); }
  void SetUpBones();
  void SetUpSlots();

  // No name empties the slot. An attachment or slot that isn't there is an error.
  void SetAttachment(std::string_view slot, std::string_view attachment);
  const Attachment* Shown(int slot) const { return _slots[static_cast<std::size_t>(slot)].Shown; }

  // Where a bone is, beside the skeleton's own place. One that isn't there is at that place.
  Affine Bone(std::string_view name) const;

  // Around all that is shown; empty when that is nothing.
  Rect Bounds() const;

  // Draws the slots from one place in the drawing order up to another. The colours come on top of the
  // skeleton's own.
  void Draw(DrawList& list, const Affine& place, const Color& light = Color::White, const Color& dark = {},
            std::size_t first = 0, std::size_t end = SIZE_MAX) const;
  const std::vector<int>& DrawOrder() const { return _order; }

 private:
  friend class AnimationState;

  struct Slot {
    std::shared_ptr<const Attachment> Own;
    const Attachment* Shown = nullptr;  // what an animation puts there comes before its own

    // The name that an animation asked for last, and what it stands for in the current skin.
    const std::string* Asked = nullptr;
    const Attachment* Answer = nullptr;
  };

  const Affine& BoneOf(int slot) const {
    return _bones[static_cast<std::size_t>(_data->Slots[static_cast<std::size_t>(slot)].Bone)];
  }
  const std::shared_ptr<const Attachment>& FindAttachment(int slot, std::string_view name) const;
  float Number(PoseNumber number, int target) const { return _pose[_data->PlaceOf(number, target)]; }

  // For animations: a pose begins with the setup pose and ends with the places of all bones.
  void BeginPose();
  void Show(int slot, const std::string& attachment);
  void Lift(const std::vector<SkeletonClip::Lift>& lifts);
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
