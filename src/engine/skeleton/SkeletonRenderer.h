#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/picture/Renderer.h"
#include "engine/skeleton/SkeletonAnimation.h"

namespace kelpo {

// Shows a skeleton in the world: all of it, or some of its slots.
class SkeletonRenderer final : public Renderer {
 public:
  Field<Handle<SkeletonAnimation>> Source{this, "Source"};  // none: the one on the same object

  // From one slot on in the drawing order, up to another one; without names from the start to the end.
  Field<std::string> FirstSlot{this, "FirstSlot"};
  Field<std::string> EndSlot{this, "EndSlot"};

  // Each of these slots, and what follows it up to the next of them, gets a sorting order of its own.
  void DrawApart(std::vector<std::pair<std::string, int>> orders);

  Rect Bounds() const override;

 private:
  void Draw(DrawList& list) override;
  SkeletonAnimation* Find() const;  // null when there is nothing to show
};

}  // namespace kelpo
