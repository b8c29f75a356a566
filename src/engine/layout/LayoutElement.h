#pragma once

#include "engine/stage/Component.h"
#include "foundation/Vector2.h"

namespace kelpo {

// A component that knows its object's preferred size. A LayoutGroup asks the LayoutElement of each child or,
// without one, its first component of this kind.
class IMeasured {
 public:
  virtual ~IMeasured() = default;
  virtual Vector2 PreferredSize() const = 0;
};

// How a child wants to be placed by its LayoutGroup.
class LayoutElement final : public Component, public IMeasured {
 public:
  Field<Vector2> MinSize{this, "MinSize"};
  Field<Vector2> Preferred{this, "Preferred", {-1, -1}};  // below 0: the size of its rectangle
  Field<float> Flexible{this, "Flexible"};   // its share of the room that is left in a row or column
  Field<bool> IsIgnored{this, "IsIgnored"};  // the group doesn't place it

  Vector2 PreferredSize() const override;
};

}  // namespace kelpo
