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
  Field<Handle<SkeletonAnimation>> Source{this, "Source"};  // null: the one on the same object

  // Draws from FirstSlot up to, but without, EndSlot in the drawing order. Empty: from the start, to the end.
  Field<std::string> FirstSlot{this, "FirstSlot"};
  Field<std::string> EndSlot{this, "EndSlot"};

  // Splits the skeleton into parts with their own sorting orders. A part begins at each of these slots and
  // ends before the next one.
  void SplitIntoParts(std::vector<std::pair<std::string, int>> orders);

  Rect Bounds() const override;

 private:
  void Draw(DrawList& list) override;
  SkeletonAnimation* Find() const;  // null when there is nothing to show
};

}  // namespace kelpo
